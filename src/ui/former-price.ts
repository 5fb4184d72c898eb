import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** What something would have cost: the line through it is only for the eye. */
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
    /* As a box of its own it ends with the price, and so does the line. */
    :host {
      display: inline-block;
      position: relative;
    }
  `,
})
export class FormerPriceComponent {
  readonly formerPrice = input.required<string | undefined>();
}
