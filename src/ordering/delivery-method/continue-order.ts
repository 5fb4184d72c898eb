import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../../core/store/state';
import { Spinner } from '../../ui/spinner';
import { injectChosenMethod } from './chosen-method';
import { OfferedMethods } from './offered-methods';

/** Button to continue the order, or to start a new one if no order type is chosen. */
@Component({
  selector: 'app-continue-order',
  imports: [IonButton, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <ion-button expand="block" [disabled]="isLoading()" (click)="resumeOrder()">
      @if (isLoading()) {
        <ion-spinner />
      } @else if (method(); as method) {
        <span>
          {{ (hasCartItems() ? 'homepage.continue-order' : 'homepage.continue-to-catalog') | translate }}
          <small>{{ method.name | translate }}: {{ method.detail }}</small>
        </span>
      } @else {
        {{ 'homepage.new-order' | translate }}
      }
    </ion-button>
  `,
  styles: `
    :host {
      display: block;
      width: 100%;
    }

    small {
      display: block;
      margin-top: var(--space-1);
      font-weight: 400;
      white-space: normal;
    }
  `,
})
export class ContinueOrderComponent {
  private readonly state = injectState();
  private readonly router = inject(Router);
  private readonly offeredMethods = inject(OfferedMethods);

  protected readonly isLoading = this.state.select(state => state.deliveryMethodAddress.selectedAddressLoading);
  protected readonly hasCartItems = this.state.select(state => !!state.cart.products?.length);
  protected readonly method = injectChosenMethod();

  protected resumeOrder() {
    if (this.method()) void this.router.navigateByUrl('/catalog', { replaceUrl: true });
    else this.offeredMethods.startOrder({ navigate: true });
  }
}
