import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { choicePicture } from '../core/pictures';
import type { OptionChoice, ProductOption } from '../core/records/product';
import { isAvailable } from '../products/availability/availability';
import type { CatalogContext } from '../products/catalog-context';
import { isLocked, conditionsMet } from '../products/options/choices';
import { choicePrice, countsChoices, isWeighed } from '../products/options/labels';
import { stepOf } from '../products/options/quantities';
import { BadgeListComponent } from '../products/row/badge-list';
import { choiceBadges } from '../products/row/badges';
import { IconComponent } from '../ui/icon';
import { PictureComponent } from '../ui/picture';
import { QuantityComponent } from '../ui/quantity';
import { TypedQuantityComponent } from '../ui/typed-quantity';

/** Shows one choice with a radio button or checkbox, and with its picture and quantity if there are any. */
@Component({
  selector: 'app-choice-row',
  imports: [
    BadgeListComponent,
    IconComponent,
    PictureComponent,
    QuantityComponent,
    TranslatePipe,
    TypedQuantityComponent,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './choice-row.html',
  styleUrl: './choice-row.scss',
  host: {
    '[class.chosen]': 'isTicked()',
    '[class.locked]': 'isBlocked()',
    '[class.unavailable]': '!isAvailable()',
    '[class.stacked]': 'stacked()',
    '[class.counted]': 'isCounted()',
  },
})
export class ChoiceRowComponent {
  readonly option = input.required<ProductOption>();
  readonly choice = input.required<OptionChoice>();
  readonly context = input.required<CatalogContext>();
  /** Name shared by the radio buttons of the option. */
  readonly groupName = input.required<string>();
  /** True if any choice of the option has a picture: the quantity is then below the price. */
  readonly stacked = input(false);

  readonly toggled = output();
  readonly stepped = output<'decrease' | 'increase'>();
  readonly typed = output<number>();

  protected readonly isRadio = computed(() => this.option().type === 'radio');
  /** False while the option is inactive, even if the choice was ticked before. */
  protected readonly isTicked = computed(() => conditionsMet(this.option()) && !!this.choice().is_preselected);
  protected readonly isBlocked = computed(() => isLocked(this.option(), this.choice(), this.context().orderType));
  protected readonly isAvailable = computed(() => isAvailable(this.option()) && isAvailable(this.choice()));
  protected readonly picture = computed(() => choicePicture(this.choice()));
  protected readonly badges = computed(() => choiceBadges(this.choice(), this.context()));
  protected readonly frozenColor = computed(
    () => this.choice().tags?.frozen && (this.context().store?.design_settings?.tagsColors?.frozen || 'primary'),
  );

  protected readonly isCounted = computed(() => countsChoices(this.option()));
  protected readonly quantityControl = computed(() => {
    const option = this.option();
    if (!this.isCounted() || !this.isTicked()) return undefined;
    return isWeighed(option) ? 'measured' : option.inputQuantityInChoices ? 'typed' : 'stepped';
  });
  protected readonly step = computed(() => stepOf(this.choice()));
  protected readonly price = computed(() => choicePrice(this.option(), this.choice(), this.context().orderType));
  protected readonly priceId = computed(() => `price-${this.groupName()}-${this.choice().choice_id}`);

  /** Handles Space and Enter like a tap: browsers ignore them on a ticked radio button. */
  protected press(event: Event) {
    event.preventDefault();
    if (!(event as KeyboardEvent).repeat) this.toggled.emit();
  }
}
