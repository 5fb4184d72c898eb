import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { profilePicture } from '../core/pictures';
import type { Customer } from '../core/records/customer';
import { settings } from '../core/settings';
import { injectState } from '../core/store/state';
import { CustomerRecord } from '../customer/record/customer-record';
import { AnimationComponent } from '../ui/animation';
import { injectDialogs } from '../ui/dialogs';
import { IconComponent } from '../ui/icon';
import { PictureComponent } from '../ui/picture';
import { editPicturePopup } from './popups';

/** Picture of the customer, or an animation if there is none. */
@Component({
  selector: 'app-profile-picture',
  imports: [AnimationComponent, IconComponent, PictureComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (picture(); as src) {
      <app-picture ratio="1" fallback="assets/icons/user.svg" [src]="src" />
    } @else {
      <app-animation name="profile-animation" [speed]="0.5" [loop]="false" />
    }
    @if (canChange()) {
      <div>
        @if (picture()) {
          <button
            type="button"
            class="icon-button delete"
            [attr.aria-label]="'account-settings.delete-image' | translate"
            (click)="remove()"
          >
            <app-icon src="assets/icons/trash.svg" />
          </button>
        }
        <button type="button" class="icon-button" aria-label="Edit Image" (click)="edit()">
          <app-icon src="assets/icons/camera.svg" />
        </button>
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
      flex: none;
      width: 96px;
    }

    app-picture {
      border-radius: var(--round);
    }

    div {
      display: flex;
      justify-content: center;
    }

    .delete {
      color: var(--ion-color-danger);
    }
  `,
})
export class ProfilePictureComponent {
  readonly customer = input.required<Customer>();

  private readonly group = injectState().group;
  private readonly dialogs = injectDialogs();
  private readonly record = inject(CustomerRecord);
  protected readonly picture = computed(() => profilePicture(this.group(), this.customer()));
  /**
   * Only the customer with the mobile number `profileImageTester` can change the picture. Without this setting, nobody
   * can.
   */
  protected readonly canChange = computed(() => {
    const { mobile } = this.customer();
    return !!mobile && mobile === settings().profileImageTester;
  });

  protected edit() {
    void this.dialogs.open(editPicturePopup);
  }

  protected remove() {
    void this.record.save(() => ({ profile_picture: null }));
  }
}
