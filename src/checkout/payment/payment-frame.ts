import { ChangeDetectionStrategy, Component, DestroyRef, OnInit, inject, input } from '@angular/core';
import { filter } from 'rxjs';
import { type FrameFlag, frameFlags } from '../../core/store/orders';
import { injectState } from '../../core/store/state';
import { injectPopup } from '../../ui/dialogs';
import { FramedPageComponent } from '../../ui/framed-page';

/** Shows a payment page in a frame within the app. */
@Component({
  selector: 'app-payment-frame',
  imports: [FramedPageComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `<app-framed-page name="popups.send-order-and-pay-popup.title" [url]="address()" />`,
})
export class PaymentFrameComponent implements OnInit {
  /** Field of the state that is true while this popup is open. Resetting the field closes the popup. */
  readonly flag = input.required<FrameFlag>();
  readonly address = input.required<string>();

  readonly popup = injectPopup();
  private readonly state = injectState();
  private readonly destroyRef = inject(DestroyRef);

  ngOnInit() {
    const flag = this.flag();
    const SetFlag = frameFlags[flag];
    this.state.dispatch(new SetFlag(true));
    this.state
      .watch(({ orders }) => orders[flag])
      .pipe(filter(isOpen => !isOpen))
      .subscribe(() => this.popup.close());
    this.destroyRef.onDestroy(() => this.state.dispatch(new SetFlag(false)));
  }
}
