import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LocalStorage } from '../../core/data/local-storage';
import { SetOrderComments } from '../../core/store/checkout';
import { injectState } from '../../core/store/state';

/** Field for comments on the whole order. Every change is saved in localStorage. */
@Component({
  selector: 'app-order-comments',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <label>
      <b [class.heard]="isBookingApp()">{{ 'cart.cart-components.order-comments.order-comments' | translate }}</b>
      <textarea
        class="writing"
        rows="3"
        [value]="text() ?? ''"
        [placeholder]="'cart.cart-components.order-comments.write-here' | translate"
        (input)="saveComments($event)"
      ></textarea>
    </label>
  `,
  styles: `
    :host {
      display: block;
    }

    label {
      display: grid;
      gap: var(--space-3);
      font-size: var(--type-m);
    }
  `,
})
export class OrderCommentsComponent {
  private readonly state = injectState();
  private readonly localStorage = inject(LocalStorage);
  protected readonly text = this.state.select(({ orderComments }) => orderComments.generalComments);
  protected readonly isBookingApp = this.state.isBookingApp;

  constructor() {
    // In booking apps, saved comments belong to another booking: an earlier one, or one in another window.
    if (this.text() || this.isBookingApp()) return;
    const savedComments = this.localStorage.read('orderComments');
    if (savedComments) this.state.dispatch(new SetOrderComments(savedComments));
  }

  protected saveComments(event: Event) {
    const { value } = event.target as HTMLTextAreaElement;
    this.state.dispatch(new SetOrderComments(value));
    if (value) this.localStorage.write('orderComments', value);
    else this.localStorage.remove('orderComments');
  }
}
