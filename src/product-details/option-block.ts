import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EnvironmentInjector,
  computed,
  inject,
  input,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ProductOption } from '../core/records/product';
import { isAvailable } from '../products/availability/availability';
import { injectCatalogContext } from '../products/catalog-context';
import { selectedChoices } from '../products/options/choices';
import { isCountedPart } from '../products/options/counted-parts';
import { choicePrice, countsChoices, discountText } from '../products/options/labels';
import { lacksChoice } from '../products/options/option-validation';
import { BadgeListComponent } from '../products/row/badge-list';
import { optionBadges } from '../products/row/badges';
import { moveFocus } from '../ui/autofocus';
import { injectDialogs } from '../ui/dialogs';
import { IconComponent } from '../ui/icon';
import { Spinner } from '../ui/spinner';
import { BundleParts } from './bundle-parts';
import { BundleProductItemComponent } from './bundle-product-item';
import { ChoicesGridComponent } from './choices-grid';
import { OptionHintsComponent } from './option-hints';
import { choicesPopup } from './popups';
import { ProductComposer } from './product-composer';

/** Shows one option of the product. Lists all its choices, or only the selected ones if the option opens a popup. */
@Component({
  selector: 'app-option-block',
  imports: [
    BadgeListComponent,
    BundleProductItemComponent,
    ChoicesGridComponent,
    IconComponent,
    NgTemplateOutlet,
    OptionHintsComponent,
    Spinner,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './option-block.html',
  styleUrls: ['./option-notes.scss', './option-block.scss'],
  host: {
    '[id]': 'option().option_id',
    '[class.wrong]': 'feedback().isWrong',
    '[class.locked]': 'obstacle()',
    '[class.part]': 'partChoice()?.bundled_product?.quantity',
    '[class.unfinished]': 'lacksChoice()',
    '(click)': 'showObstacle()',
  },
})
export class OptionBlockComponent {
  readonly option = input.required<ProductOption>();

  private readonly composer = inject(ProductComposer);
  private readonly parts = inject(BundleParts);
  private readonly context = injectCatalogContext();
  private readonly dialogs = injectDialogs();
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly injector = inject(EnvironmentInjector);

  protected readonly feedback = computed(() => this.composer.feedback(this.option()));
  protected readonly obstacle = computed(() => {
    const { bundle, choices = [] } = this.option();
    const isSoldOut = bundle && !choices.some(isAvailable);
    return (
      this.composer.obstacle(this.option()) || (isSoldOut ? this.composer.translate('product-details.unavailable') : '')
    );
  });
  /** True if the option is sold out. A badge shows this, so the text of `obstacle` isn't displayed. */
  protected readonly isUnavailable = computed(() => !isAvailable(this.option()));
  protected readonly badges = computed(() => optionBadges(this.option(), this.context()));
  protected readonly discount = computed(() => {
    const product = this.composer.product();
    return product && discountText(this.option(), product, this.composer.translate);
  });

  /** True if the choices are on the page instead of in a popup. */
  protected readonly showsChoices = computed(() => !!this.option().always_open && !this.option().bundle);
  /** Choice with the product selected for this option of a bundle. */
  protected readonly partChoice = computed(() =>
    this.option().bundle ? selectedChoices(this.option()).find(choice => choice.bundled_product) : undefined,
  );
  /** True if the customer chooses only the quantity, not the product. The option's title then stays visible. */
  protected readonly isCounted = computed(() => isCountedPart(this.option()));
  protected readonly lacksChoice = computed(() => {
    const part = this.partChoice()?.bundled_product;
    return !!part?.quantity && lacksChoice(part, this.context().orderType);
  });
  protected readonly isLoading = computed(() => this.parts.loadingOptionIds().includes(this.option().option_id));

  /** Chosen choices, each with the price of a single unit. */
  protected readonly chosenChoices = computed(() => {
    const option = this.option();
    const singlePiece = { ...option, quantityInChoices: false };
    return selectedChoices(option).map(choice => ({
      count: countsChoices(option) && Number(choice.quantity) > 1 ? `${choice.quantity} x ` : '',
      title: choice.title,
      price: choicePrice(singlePiece, { ...choice, isFree: false }, this.context().orderType).text,
    }));
  });

  protected async choose() {
    const { option_id, bundle } = this.option();
    if (this.obstacle()) return;
    if (!bundle) return void this.dialogs.open(choicesPopup, { option_id });
    await this.parts.choose(this.option());
    moveFocus(this.host, this.injector);
  }

  /** Explains on a tap why nothing in this option can be chosen. */
  protected showObstacle() {
    const obstacle = this.obstacle();
    if (obstacle) void this.dialogs.toast(obstacle);
  }
}
