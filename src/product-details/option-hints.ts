import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ProductOption } from '../core/records/product';
import { isWeighed, chosenWeight, optionHints } from '../products/options/labels';
import { ProductComposer } from './product-composer';

/** Shows the minimum, maximum and free choices of an option, and how many are chosen. */
@Component({
  selector: 'app-option-hints',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @for (hint of hints(); track hint.kind) {
      <span [class]="hint.kind" [class.met]="hint.count">{{ hint.text }}</span>
    }
    @if (weight(); as sum) {
      <span class="weight">{{ 'total' | translate }}: {{ sum }}</span>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: 0 var(--space-3);
      color: var(--text-soft);
      font-size: var(--type-xs);
      font-weight: 600;
      font-variant-numeric: tabular-nums;
    }

    :host(:empty) {
      display: none;
    }

    .free,
    .order {
      color: var(--ion-color-danger);
    }

    .free.met {
      color: var(--ion-color-complete);
    }

    .weight {
      margin-inline-start: auto;
      color: var(--text);
    }
  `,
})
export class OptionHintsComponent {
  readonly option = input.required<ProductOption>();

  private readonly composer = inject(ProductComposer);
  protected readonly hints = computed(() => optionHints(this.option(), this.composer.translate));
  protected readonly weight = computed(() => isWeighed(this.option()) && chosenWeight(this.option()));
}
