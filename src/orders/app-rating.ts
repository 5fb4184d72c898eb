import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { AppLanguage } from '../core/records/texts';
import { injectState } from '../core/store/state';
import { nativePlatform } from '../platform/native-platform';
import { AnimationComponent } from '../ui/animation';
import { injectPopup } from '../ui/dialogs';
import { PopupShellComponent } from '../ui/popup-shell';

/** Punctuation after the name of the app store, by language. */
const punctuation: Record<AppLanguage, string> = { el: '!', en: '?', de: '?' };

/** Popup that invites the customer to rate the app in its app store. Resolves with "yes" if the customer agrees. */
@Component({
  selector: 'app-app-rating-modal',
  imports: [AnimationComponent, IonButton, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell
      [title]="isAfterOrder() ? keyPrefix + '.rate' : 'customerPreferencesModal.review_sent_successfully'"
    >
      <p>{{ keyPrefix + '.please-rate-our-app-in' | translate }} {{ appStoreName() }}</p>
      <app-animation name="review-app" [width]="200" />
      <ion-button slot="footer" (click)="popup.close('yes')">{{ keyPrefix + '.rate' | translate }}</ion-button>
    </app-popup-shell>
  `,
  styles: `
    p {
      font-weight: 600;
      text-align: center;
      text-wrap: balance;
    }

    app-animation {
      margin: var(--space-4) auto 0;
    }
  `,
})
export class AppRatingModalComponent {
  readonly popup = injectPopup<'yes'>();
  /** True if the popup opens after an order, false if it opens after a review. */
  readonly isAfterOrder = input(false);

  private readonly language = injectState().language;
  protected readonly appStoreName = computed(() => {
    const punctuationMark = punctuation[this.language() as AppLanguage];
    return punctuationMark ? (nativePlatform() === 'ios' ? 'App Store' : 'Google Play') + punctuationMark : '';
  });
  protected readonly keyPrefix = 'orders.order-rating-modal';
}
