import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { selectOrderType } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { slotText } from './preorder-rules';
import { preparationTime } from './preparation-time';

/** Shows when the order will be ready: the preorder slot, the store's preparation time, or "now". */
@Component({
  selector: 'app-order-time',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @let time = preparation();
    @if (slot(); as slot) {
      {{ slot }}
    } @else if (time.text) {
      {{ time.text | translate }} {{ time.inMinutes ? ('minutes' | translate) : '' }}
    } @else {
      {{ 'delivery-method-address.now' | translate }}
    }
  `,
  styles: `
    :host {
      /* Keeps a number and its unit in one line. */
      display: inline-block;
      font-weight: 600;
    }
  `,
})
export class OrderTimeComponent {
  private readonly state = injectState();
  protected readonly slot = this.state.select(state =>
    slotText(state.deliveryMethodAddress.selectedPreorderDate, selectOrderType(state)),
  );
  protected readonly preparation = this.state.select(state =>
    preparationTime(state.stores.checkStoreOnlineInfo, selectOrderType(state)),
  );
}
