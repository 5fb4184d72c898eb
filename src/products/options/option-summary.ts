import { ChangeDetectionStrategy, Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { OrderType } from '../../core/records/delivery';
import type { Product } from '../../core/records/product';
import { summaryOf } from './summary';

/** Lists the choices made for a product, including those of bundled products. */
@Component({
  selector: 'app-option-summary',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @for (option of options(); track $index) {
      <p>
        <b>{{ option.title }} {{ option.price }}</b>
        {{ option.text }}
        @for (choice of option.choices; track $index; let last = $last) {
          <span
            >{{ choice.label }}{{ choice.price && ' ' }}<b>{{ choice.price }}</b
            >{{ last ? '' : ',' }}</span
          >&ngsp;
        }
      </p>
      @for (part of option.products; track $index) {
        <div>
          <b>{{ part.quantity }} {{ part.product.name }}</b>
          <app-option-summary bundled [product]="part.product" [orderType]="orderType()" />
        </div>
      }
    }
  `,
  styles: `
    :host {
      display: block;
      color: var(--text-soft);
      font-size: var(--type-xs);
    }

    b {
      color: var(--text);
      font-weight: 600;
    }

    div {
      padding-inline-start: 10px;
    }
  `,
})
export class OptionSummaryComponent {
  readonly product = input.required<Product>();
  readonly orderType = input.required<OrderType | null>();
  /** True for a product inside a bundle. */
  readonly bundled = input(false, { transform: booleanAttribute });

  private readonly translateService = inject(TranslateService);
  protected readonly options = computed(() => {
    this.translateService.currentLang();
    return summaryOf(this.product(), this.orderType(), key => this.translateService.instant(key), this.bundled());
  });
}
