import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ProductOption } from '../core/records/product';
import { BadgeListComponent } from '../products/row/badge-list';
import { optionBadges } from '../products/row/badges';
import { injectCatalogContext } from '../products/catalog-context';
import { isOffered } from '../products/availability/availability';
import { chosenIn } from '../products/options/choices';
import { choicePrice, countsChoices, parentOffer } from '../products/options/labels';
import { injectDialogs } from '../ui/dialogs';
import { ChoicesGridComponent } from './choices-grid';
import { OptionHintsComponent } from './option-hints';
import { choicesPopup } from './popups';
import { ProductComposer } from './product-composer';
import { IconComponent } from '../ui/icon';

/** One option of the open product: its choices in the page, or what was chosen and a way to them. */
@Component({
  selector: 'app-option-block',
  imports: [BadgeListComponent, ChoicesGridComponent, IconComponent, OptionHintsComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './option-block.html',
  styleUrl: './option-block.scss',
  host: {
    '[id]': 'option().option_id',
    '[class.wrong]': 'remark().wrong',
    '[class.locked]': 'obstacle()',
    '(click)': 'tellObstacle()',
  },
})
export class OptionBlockComponent {
  readonly option = input.required<ProductOption>();

  private readonly composer = inject(ProductComposer);
  private readonly context = injectCatalogContext();
  private readonly dialogs = injectDialogs();

  protected readonly remark = computed(() => this.composer.remark(this.option()));
  protected readonly obstacle = computed(() => this.composer.obstacle(this.option()));
  /** Its badge says so already. */
  protected readonly unavailable = computed(() => !isOffered(this.option()));
  protected readonly badges = computed(() => optionBadges(this.option(), this.context()));
  protected readonly offer = computed(() => {
    const product = this.composer.product();
    return product && parentOffer(this.option(), product, this.composer.say);
  });

  /** The price of one, as it stands beside the choice. */
  protected readonly chosen = computed(() => {
    const option = this.option();
    const one = { ...option, quantityInChoices: false };
    return chosenIn(option).map(choice => ({
      count: countsChoices(option) && Number(choice.quantity) > 1 ? `${choice.quantity} x ` : '',
      title: choice.title,
      price: choicePrice(one, { ...choice, isFree: false }, this.context().kind).text,
    }));
  });

  protected open() {
    const { option_id } = this.option();
    if (!this.obstacle()) void this.dialogs.open(choicesPopup, { option_id });
  }

  /** Wherever it is tapped. */
  protected tellObstacle() {
    const obstacle = this.obstacle();
    if (obstacle) void this.dialogs.toast(obstacle);
  }
}
