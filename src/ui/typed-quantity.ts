import { ChangeDetectionStrategy, Component, booleanAttribute, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectDialogs } from './dialogs';
import { QuantityComponent } from './quantity';

/** Quantity between minus and plus; a tap on it opens an alert to type another one. */
@Component({
  selector: 'app-typed-quantity',
  imports: [QuantityComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-quantity
      [name]="name()"
      [quantity]="quantity() ?? 0"
      [minusDisabled]="disabled()"
      [plusDisabled]="disabled()"
      (stepped)="stepped.emit($event)"
    >
      <button type="button" [attr.aria-label]="shownText() + '. ' + ('ui.type-quantity' | translate)" (click)="type()">
        {{ shownText() }}
      </button>
      <output class="heard">{{ shownText() }}</output>
    </app-quantity>
  `,
  styles: `
    button {
      min-width: 44px;
      min-height: 32px;
      padding: 0 var(--space-2);
      border: 0;
      border-radius: var(--round);
      background: var(--accent-soft);
      color: var(--accent-text);
      font-variant-numeric: tabular-nums;
      cursor: pointer;
    }
  `,
})
export class TypedQuantityComponent {
  /** Null if nothing is chosen. */
  readonly quantity = input.required<number | null>();
  readonly unit = input<string | null>();
  readonly step = input(1);
  /** Name of what is counted. It is the title of the alert in which the customer types a quantity. */
  readonly name = input('');
  readonly disabled = input(false, { transform: booleanAttribute });

  readonly stepped = output<'decrease' | 'increase'>();
  /** Emits any typed number except 0. The parent component checks the limits. */
  readonly typed = output<number>();

  private readonly dialogs = injectDialogs();

  protected readonly shownText = () => [this.quantity() ?? '-', this.unit()].filter(Boolean).join(' ');

  protected async type() {
    if (this.disabled()) return;
    const { role, values } = await this.dialogs.alert('', {
      id: 'changeQuantityPopover',
      cssClass: 'changeQuantityPopover',
      header: this.name(),
      backdropDismiss: false,
      inputs: [
        {
          name: 'quantity',
          type: 'number',
          value: this.quantity() || 1,
          attributes: { step: this.step(), inputmode: 'decimal', 'aria-label': this.name() },
        },
      ],
      buttons: [
        { text: 'cancel', role: 'cancel' },
        { text: 'OK', role: 'confirm' },
      ],
    });
    const quantity = Number(values?.['quantity']);
    if (role === 'confirm' && quantity) this.typed.emit(quantity);
  }
}
