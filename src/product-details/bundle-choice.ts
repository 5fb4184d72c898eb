import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input, output } from '@angular/core';
import { euro, priceValue } from '../core/euro';
import { isSquareInLists, productPicture } from '../core/pictures';
import type { OptionChoice, ProductOption } from '../core/records/product';
import { isAvailable, isAvailableFor, isOrderable, wrongOrderTypeKey } from '../products/availability/availability';
import type { CatalogContext } from '../products/catalog-context';
import { isLocked } from '../products/options/choices';
import { firstByOrderType, formatDecimals } from '../products/prices/prices';
import { BadgeListComponent } from '../products/row/badge-list';
import { choiceBadges } from '../products/row/badges';
import { DescriptionComponent } from '../products/row/description';
import { PictureComponent } from '../ui/picture';
import { Spinner } from '../ui/spinner';

/** Shows a product that the customer can choose for a bundle. */
@Component({
  selector: 'app-bundle-radio-choice',
  imports: [BadgeListComponent, DescriptionComponent, PictureComponent, Spinner],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[class.unavailable]': '!isAvailable()',
    '[class.locked]': '!isEnabled()',
    '[class.square]': 'isSquare()',
    '(click)': 'isEnabled() && picked.emit()',
  },
  template: `
    <div class="text">
      <h4>
        <button type="button" [disabled]="!isEnabled()">{{ product().name }}</button>
        @if (isLoading()) {
          <ion-spinner />
        }
      </h4>
      <app-description
        noReadMoreButton
        [description]="product().description"
        [optionLines]="optionLines()"
        [lines]="hasNoDetails() ? 3 : 2"
      />
      @if (price(); as text) {
        <b>{{ text }}</b>
      }
      @if (badges().length) {
        <app-badges [badges]="badges()" />
      }
    </div>
    @if (picture(); as src) {
      <app-picture
        [src]="src"
        [class.framed]="isSquare() && context().store?.design_settings?.quenvo_show_img_borders"
      />
    }
  `,
  styles: `
    :host {
      display: flex;
      position: relative;
      gap: var(--space-3);
      padding: var(--space-3) 0;
      border-bottom: 1px solid var(--line);
      cursor: pointer;
    }

    :host(.locked) {
      cursor: default;

      .text > :not(app-badges),
      app-picture {
        opacity: 0.65;
      }
    }

    :host(.unavailable) :is(h4, b) {
      text-decoration: line-through;
    }

    .text {
      display: flex;
      flex: 1;
      flex-direction: column;
      gap: var(--space-1);
      min-width: 0;
    }

    h4 button {
      padding: 0;
      border: 0;
      background: none;
      color: inherit;
      font-size: var(--type-m);
      font-weight: 700;
      text-align: start;
      cursor: inherit;

      &:focus-visible {
        outline: none;

        &::after {
          position: absolute;
          inset: 2px 0;
          border-radius: var(--corner);
          outline: 2px solid var(--accent-text);
          content: '';
        }
      }
    }

    app-description {
      color: var(--text-soft);
      font-size: var(--type-xs);
    }

    ion-spinner {
      height: 1lh;
      margin: 0 var(--space-2);
      vertical-align: top;
    }

    b {
      color: var(--accent-text);
      font-variant-numeric: tabular-nums;
    }

    app-picture {
      flex: none;
      width: 120px;
      height: 90px;
    }

    :host(.square) app-picture {
      width: var(--side, 100px);
      height: var(--side, 100px);
    }

    @media (width > 800px) {
      :host {
        --side: 140px;
      }
    }

    @media (width >= 1000px) {
      :host {
        --side: 150px;
      }
    }

    .framed {
      border: 1px solid var(--accent);
    }
  `,
})
export class BundleChoiceComponent {
  readonly option = input.required<ProductOption>();
  readonly choice = input.required<OptionChoice>();
  readonly context = input.required<CatalogContext>();
  readonly withoutPrice = input(false, { transform: booleanAttribute });
  readonly isLoading = input(false);

  readonly picked = output();

  protected readonly product = computed(() => this.choice().bundled_product!);
  protected readonly isAvailable = computed(
    () => isAvailable(this.option()) && isAvailable(this.choice()) && !!this.product().availableTotal,
  );
  protected readonly isEnabled = computed(() => {
    const { orderType } = this.context();
    const isBlocked = isLocked(this.option(), this.choice(), orderType);
    return !isBlocked && isOrderable(this.product()) && isAvailableFor(this.product(), orderType);
  });
  protected readonly optionLines = computed(() =>
    firstByOrderType(this.context().orderType, suffix =>
      suffix === '_alt_dinein' ? undefined : this.product()[`showOptionInDescription${suffix}`],
    ),
  );
  /**
   * True if a tap selects the product without opening its details. The list then shows more of the description.
   * Products with only one option need no details, because this option is the field for comments.
   */
  protected readonly hasNoDetails = computed(
    () => (this.product().options ?? []).length < 2 || !!this.option().bundle_options?.selectBundledProductInstant,
  );
  protected readonly price = computed(() => {
    const total = priceValue(this.product().productTotal);
    const fee = priceValue(this.product().plasticWrapperTaxPrice);
    if (!total || this.withoutPrice()) return '';
    return `${euro(formatDecimals(total, 2))}${fee ? ` (+${euro(fee)})` : ''}`;
  });
  protected readonly picture = computed(() => productPicture(this.product().image, '4x3', this.context()));
  protected readonly isSquare = computed(() => isSquareInLists(this.product()));
  protected readonly badges = computed(() => {
    const wrongOrderTypeText = wrongOrderTypeKey(this.product(), this.context().orderType);
    return [
      ...choiceBadges(this.choice(), this.context()),
      ...(wrongOrderTypeText ? [{ text: wrongOrderTypeText, color: 'danger' }] : []),
    ];
  });
}
