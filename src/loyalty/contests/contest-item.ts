import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { TranslatePipe } from '@ngx-translate/core';
import { euro } from '../../core/euro';
import { giftPicture } from '../../core/pictures';
import type { Contest } from '../../core/records/contest';
import type { Customer } from '../../core/records/customer';
import { injectState } from '../../core/store/state';
import { ChoiceComponent } from '../../ui/choice';
import { injectDialogs } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { PictureComponent } from '../../ui/picture';
import { SlidesComponent } from '../../ui/slides';
import { AvatarComponent } from '../avatar';
import { contestEntriesPopup, contestGiftsPopup, winningNumbersPopup } from '../popups';
import { StoreDatePipe } from '../store-date';
import { phaseOf } from './contest-rules';

const phaseColours = { upcoming: 'warning', running: 'success', ended: 'danger' };

/** Card of a contest with its gifts, its dates and the ways to get entries. */
@Component({
  selector: 'app-loyalty-contest-item',
  imports: [
    AvatarComponent,
    ChoiceComponent,
    IconComponent,
    IonBadge,
    PictureComponent,
    SlidesComponent,
    StoreDatePipe,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './contest-item.html',
  styleUrl: './contest-item.scss',
})
export class LoyaltyContestItemComponent {
  readonly contest = input.required<Contest>();
  /** Number of the customer's entries in the running contest; null until they have loaded. */
  readonly entryCount = input<number | null>(null);
  readonly currentUser = input<Customer | null>(null);

  private readonly dialogs = injectDialogs();
  private readonly state = injectState();
  /** Time for which `phase` is calculated, so that the phase doesn't change while the card is visible. */
  private readonly openedAt = Date.now();
  protected readonly phase = computed(() => phaseOf(this.contest(), this.openedAt));
  protected readonly colour = computed(() => `var(--ion-color-${phaseColours[this.phase()]})`);

  /** Prices of one entry, in points or in euros spent on orders. `unit` is a translation key. */
  protected readonly entryPrices = computed(() =>
    (this.contest().collection_methods ?? []).flatMap(method => [
      ...(method.fromPoints ? [{ amount: `${method.points_ratio}`, unit: 'points-translation' }] : []),
      ...(method.fromOrders ? [{ amount: euro(method.amount_ratio), unit: 'loyaltySystem.order' }] : []),
    ]),
  );
  protected readonly gifts = computed(() =>
    (this.contest().gifts ?? []).map(gift => ({
      title: gift.title,
      picture: giftPicture(this.state.group(), this.contest(), gift),
    })),
  );

  /** Options for an effect in which the next slide covers the previous one. */
  protected readonly slidesOptions = {
    pagination: { clickable: true },
    grabCursor: true,
    effect: 'creative' as const,
    creativeEffect: { prev: { shadow: true, translate: ['-20%', 0, -1] }, next: { translate: ['100%', 0, 0] } },
  };

  protected showGifts() {
    void this.dialogs.open(contestGiftsPopup, { contest: this.contest() });
  }

  protected showEntries() {
    void this.dialogs.open(contestEntriesPopup, { contest: this.contest() });
  }

  protected showWinners() {
    void this.dialogs.open(winningNumbersPopup, { contest: this.contest() });
  }
}
