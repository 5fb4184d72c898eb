import { ChangeDetectionStrategy, Component, OnInit, computed, inject, input, signal } from '@angular/core';
import type { OptionChoice, ProductOption } from '../core/records/product';
import { settings } from '../core/settings';
import { selectAllCategories, selectHidesPrices } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { injectCatalogContext } from '../products/catalog-context';
import { sameChoice } from '../products/options/bundles';
import { withAvailability } from '../products/prepare-product';
import { injectPopup } from '../ui/dialogs';
import { EmptyComponent } from '../ui/empty';
import { PopupShellComponent } from '../ui/popup-shell';
import { Spinner } from '../ui/spinner';
import { BundleChoiceComponent } from './bundle-choice';
import { BundleParts } from './bundle-parts';
import { partGroups } from './part-groups';
import { ProductComposer } from './product-composer';

/**
 * Lists the products that the customer can choose for one option of a bundle, with their prices in this bundle. Closes
 * after the choice.
 */
@Component({
  selector: 'app-bundle-choices',
  imports: [BundleChoiceComponent, EmptyComponent, PopupShellComponent, Spinner],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell [title]="option()?.title ?? ''">
      @for (group of groups(); track $index) {
        @if (group.name) {
          <h3>{{ group.name }}</h3>
        }
        @for (choice of group.choices; track choice.option_id_choice_id) {
          <app-bundle-radio-choice
            [option]="option()!"
            [choice]="choice"
            [context]="context()"
            [withoutPrice]="hidesPrices()"
            [isLoading]="isLoading() && choice.choice_id === pickedChoiceId()"
            (picked)="pick(choice)"
          />
        }
      } @empty {
        @if (loadedOption()) {
          <app-empty text="product-details.unavailable" />
        } @else {
          <ion-spinner />
        }
      }
    </app-popup-shell>
  `,
  styles: `
    h3 {
      padding: var(--space-4) 0 var(--space-1);
      color: var(--accent-text);
      font-size: var(--type-m);
    }

    ion-spinner {
      display: block;
      margin: var(--space-6) auto;
    }
  `,
})
export class BundleChoicesComponent implements OnInit {
  readonly popup = injectPopup();
  readonly option_id = input.required<string>();

  protected readonly context = injectCatalogContext();
  private readonly composer = inject(ProductComposer);
  private readonly parts = inject(BundleParts);
  private readonly state = injectState();
  private readonly catalog = this.state.select(selectAllCategories);
  protected readonly hidesPrices = this.state.select(selectHidesPrices);

  protected readonly isLoading = computed(() => this.parts.loadingOptionIds().includes(this.option_id()));
  protected readonly pickedChoiceId = signal('');
  protected readonly loadedOption = signal<ProductOption | undefined>(undefined);
  protected readonly option = computed(() => this.composer.option(this.option_id()));
  protected readonly groups = computed(() => {
    const [option, loadedOption] = [this.option(), this.loadedOption()];
    if (!option || !loadedOption) return [];
    const choices = option.choices?.map(choice => {
      const part = loadedOption.choices?.find(sameChoice(option, choice))?.bundled_product;
      return { ...choice, bundled_product: part && withAvailability(part, this.composer.context()) };
    });
    return partGroups({ ...option, choices }, this.catalog());
  });

  async ngOnInit() {
    const option = this.option();
    const loadedOption = option && (await this.parts.loadProducts(option));
    const group = this.state.currentStore()?.group ?? '';
    const isInactive = loadedOption?.activeTotal === false && settings().groupsWithoutInactiveOptions.includes(group);
    if (isInactive) this.composer.removeOption(loadedOption);
    // Closes the popup if the option has been removed, or if the request has failed. An alert has already reported the
    // failure.
    if (loadedOption && !isInactive) this.loadedOption.set(loadedOption);
    else this.popup.close();
  }

  /**
   * Adds the chosen product to the bundle, or opens its details if it needs choices. Earlier choices for this product
   * are discarded. If the customer closes the details, the list of products stays open.
   */
  protected async pick(choice: OptionChoice) {
    const option = this.option();
    this.pickedChoiceId.set(choice.choice_id);
    if (option && (await this.parts.select(option, { ...choice, bundled_product: null }))) this.popup.close();
  }
}
