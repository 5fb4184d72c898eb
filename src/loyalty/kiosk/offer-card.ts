import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { promoPicture } from '../../core/pictures';
import type { CouponRule } from '../../core/records/loyalty';
import { injectState } from '../../core/store/state';
import { PictureComponent } from '../../ui/picture';

/** Picture and description of an offer that gives a coupon. The parent component puts the card into a button. */
@Component({
  selector: 'app-offer-card',
  imports: [PictureComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-picture ratio="4 / 3" fallback="assets/icons/coupon.svg" [src]="picture()" />
    @if (offer().tag_comment; as tag) {
      <b>{{ tag }}</b>
    }
    <span>{{ offer().description }}</span>
  `,
  styles: `
    :host {
      display: grid;
      position: relative;
      align-content: end;
      min-height: 150px;
      height: 100%;
    }

    app-picture {
      border-radius: 0;
    }

    b {
      position: absolute;
      top: var(--space-2);
      right: var(--space-2);
      padding: 2px var(--space-2);
      border-radius: var(--round);
      background: var(--ion-color-danger);
      color: var(--ion-color-danger-contrast);
      font-size: var(--type-xs);
    }

    span {
      align-content: center;
      min-height: 50px;
      padding: var(--space-2);
      font-size: var(--type-xs);
      font-weight: 600;
    }
  `,
})
export class OfferCardComponent {
  readonly offer = input.required<CouponRule>();

  private readonly group = injectState().group;
  protected readonly picture = computed(() => promoPicture(this.group(), 'coupon-rule-images', this.offer().image));
}
