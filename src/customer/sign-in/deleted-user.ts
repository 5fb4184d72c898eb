import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { DataStorageService } from '../../core/data/data-storage';
import { injectState } from '../../core/store/state';
import { AnimationComponent } from '../../ui/animation';
import { injectDialogs } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';
import { Spinner } from '../../ui/spinner';

/** Offers to restore a deleted account. */
@Component({
  selector: 'app-deleted-user-info-modal',
  imports: [AnimationComponent, IonButton, PopupShellComponent, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="popups.deleted-user-info-modal.title">
      <app-animation name="deleted-user" [width]="155" [speed]="0.7" />
      <p>
        <strong>
          {{ 'popups.deleted-user-info-modal.your-account-and-all-your-data-for-mobile' | translate }}
          {{ mobile() }}
          {{ 'popups.deleted-user-info-modal.has-been-deleted' | translate }}
        </strong>
      </p>
      <ion-button slot="footer" (click)="restore()">
        @if (isConfirming()) {
          <ion-spinner />
        } @else {
          {{ 'restore_account' | translate }}
        }
      </ion-button>
    </app-popup-shell>
  `,
  styles: `
    p {
      text-align: center;
    }
  `,
})
export class DeletedUserComponent {
  readonly mobile = input('');
  readonly group = input('');

  protected readonly isConfirming = signal(false);
  private readonly data = inject(DataStorageService);
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();

  protected async restore() {
    this.isConfirming.set(true);
    const isConfirmed = await this.dialogs.confirm('account-settings.are-you-sure-that-you-want-to-restore-account');
    this.isConfirming.set(false);
    if (!isConfirmed) return;
    try {
      const account = { group: this.group(), mobile: this.mobile(), language_code: this.state.language() };
      const response = await this.data.restoreAccount(account);
      if (!response.success) return void this.dialogs.alertError(response);
      void this.dialogs.alert('account-settings.soon-you-will-receive-an-sms-for-restoring-account');
    } catch {
      void this.dialogs.alertUnreachable();
    }
  }
}
