import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { giftPicture } from '../../core/pictures';
import type { Contest } from '../../core/records/contest';
import { injectState } from '../../core/store/state';
import { PictureComponent } from '../../ui/picture';
import { PopupShellComponent } from '../../ui/popup-shell';

@Component({
  selector: 'app-loyalty-contest-gifts',
  imports: [PictureComponent, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="{{ contest().title }} {{ 'points.gifts' | translate }}">
      <div>
        @for (gift of contest().gifts; track gift.gift_id) {
          <article>
            <app-picture
              alt="Gift image"
              fallback="assets/icons/gift.svg"
              [src]="giftPicture(group(), contest(), gift)"
            />
            <h3>{{ gift.title }}</h3>
            <p>{{ gift.description }}</p>
          </article>
        }
      </div>
    </app-popup-shell>
  `,
  styles: `
    div {
      display: grid;
      gap: var(--space-4);
      padding-top: var(--space-2);

      &:has(article + article) {
        @media (width > 600px) {
          grid-template-columns: 1fr 1fr;
        }
      }
    }

    h3 {
      margin: var(--space-2) 0 var(--space-1);
    }

    p {
      color: var(--text-soft);
    }
  `,
})
export class LoyaltyContestGiftsComponent {
  readonly contest = input.required<Contest>();

  protected readonly group = injectState().group;
  protected readonly giftPicture = giftPicture;
}
