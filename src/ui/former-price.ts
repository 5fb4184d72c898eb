import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** Former price, struck through; screen readers read "instead of" before it. */
@Component({
  selector: 's[formerPrice]',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (formerPrice(); as price) {
      <span class="heard">{{ 'ui.instead-of' | translate }}&ngsp;</span>{{ price }}
    }
  `,
  styles: `
    /* An inline element would also strike through the space after the price. */
    :host {
      display: inline-block;
      position: relative;
    }
  `,
})
export class FormerPriceComponent {
  readonly formerPrice = input.required<string | undefined>();
}
