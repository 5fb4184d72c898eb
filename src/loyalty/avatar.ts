import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { defaultAvatar, profilePicture } from '../core/pictures';
import type { Customer } from '../core/records/customer';
import { injectState } from '../core/store/state';

/** Picture of a customer, or a default silhouette. Its size follows the font size. */
@Component({
  selector: 'app-avatar',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: '<img alt="" [src]="picture()" />',
  styles: `
    :host {
      display: block;
      flex: none;
      width: 1em;
      height: 1em;
    }

    img {
      display: block;
      width: 100%;
      height: 100%;
      border-radius: var(--avatar-corner, var(--round));
      background: var(--soft);
      object-fit: cover;
    }
  `,
})
export class AvatarComponent {
  readonly customer = input.required<Pick<Customer, 'customer_id' | 'profile_image'> | null>();

  private readonly group = injectState().group;
  protected readonly picture = computed(() => {
    const customer = this.customer();
    return (customer && profilePicture(this.group(), customer)) || defaultAvatar();
  });
}
