import { ChangeDetectionStrategy, Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { baseLanguage } from '../../core/base-language';
import { selectPlatform } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { platformsWithoutPoints, pointsFactor, orderTypeName } from '../../loyalty/points/points-rules';
import { injectDialogs } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { PointsWordPipe } from '../../ui/texts/points-word';
import { type PointsContext, noPointsReason, pointsReasons } from './points-texts';

/** Points that the customer gets for the order, or the reason why they get none. */
@Component({
  selector: 'app-points-lines',
  imports: [IconComponent, PointsWordPipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (earnedPoints(); as points) {
      <p [class.catalogModePoints]="catalogMode()">
        {{ keyPrefix + '.from-current-order-you-win' | translate }}
        @if (linksToPointsPage()) {
          <button type="button" class="chip" (click)="showPointsPage()">{{ points }}</button>
        } @else {
          <span class="chip">{{ points }}</span>
        }
        {{ points | pointsWord: keyPrefix + '.points' | translate }}!
        @if (reasons().length) {
          <button
            type="button"
            class="icon-button"
            [attr.aria-label]="keyPrefix + '.points-calculation-info' | translate"
            (click)="explain()"
          >
            <app-icon src="assets/icons/info.svg" />
          </button>
        }
      </p>
    } @else if (disabledReason(); as reason) {
      <p class="none">{{ reason }}</p>
    }
  `,
  styles: `
    p {
      display: flex;
      gap: var(--space-1);
      align-items: center;
      justify-content: center;
      min-height: 44px;
    }

    .chip {
      position: relative;
      padding: 2px var(--space-3);
      border: 0;
      border-radius: var(--round);
      background: var(--accent);
      color: var(--accent-contrast);
      font-weight: 600;

      /* Extends the touch area beyond the visible text. */
      &::after {
        position: absolute;
        inset: -10px 0;
        content: '';
      }
    }

    button.chip {
      cursor: pointer;
    }

    .icon-button {
      margin-block: -4px;
      font-size: 20px;
    }

    .none {
      text-align: center;
      color: var(--cartWarningColor);
      font-size: var(--type-xs);
      font-weight: 600;
    }

    .catalogModePoints {
      font-size: var(--type-xs);
    }
  `,
})
export class PointsLinesComponent {
  /** True for the side cart, which uses smaller text. */
  readonly catalogMode = input(false, { transform: booleanAttribute });

  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly translateService = inject(TranslateService);
  protected readonly keyPrefix = 'cart.cart-components.cart-prices';

  private readonly prices = this.state.select(({ cartPrices }) => cartPrices.cartPrices);
  private readonly hasLines = this.state.select(({ cart }) => !!cart.products?.length);
  private readonly platform = this.state.select(state => (selectPlatform(state) === 'browser' ? 'web' : 'mobile'));

  private readonly context = computed((): PointsContext => {
    this.translateService.currentLang();
    const [store, orderType] = [this.state.currentStore(), this.state.orderType()];
    const defaultLanguage = baseLanguage(this.state.group()?.languages);
    const name = orderTypeName(orderType ?? 'delivery', store, this.state.language(), defaultLanguage);
    const translate = (key: string): string => this.translateService.instant(key);
    return { store, orderType, platform: this.platform(), orderTypeName: translate(name), translate };
  });
  private readonly pointsOrder = computed(() => ({ store: undefined, ...this.context(), group: this.state.group() }));

  /** False for bookings, because opening another page would cancel the booking. */
  protected readonly linksToPointsPage = computed(() => !this.state.isBookingApp());
  private readonly hasPointsSystem = computed(() => !!this.state.group()?.pointsSystem || !!this.state.user()?.admin);
  protected readonly earnedPoints = computed(() => (this.hasPointsSystem() && this.prices()?.currentOrderPoints) || 0);
  protected readonly disabledReason = computed(() =>
    this.hasPointsSystem() && this.hasLines() && this.prices()
      ? noPointsReason(platformsWithoutPoints(this.pointsOrder()), this.context())
      : undefined,
  );
  protected readonly reasons = computed(() => {
    const factor = pointsFactor(this.pointsOrder(), this.earnedPoints());
    return pointsReasons({ deducted: this.prices()?.points_deducted_from_coupon, factor }, this.context());
  });

  protected showPointsPage(segment?: 'rules') {
    void this.router.navigate(['/points'], { queryParams: { segment }, replaceUrl: true });
  }

  protected async explain() {
    const hasRules = this.linksToPointsPage() && !!pointsFactor(this.pointsOrder(), this.earnedPoints());
    const { role } = await this.dialogs.alert(this.reasons().join('\n\n'), {
      header: `${this.keyPrefix}.points-calculation-info`,
      buttons: hasRules
        ? [
            { text: 'more', role: 'more' },
            { text: 'OK', role: 'cancel' },
          ]
        : ['OK'],
    });
    if (role === 'more') this.showPointsPage('rules');
  }
}
