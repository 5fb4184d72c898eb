import type { OrderType } from '../../core/records/delivery';
import type { Store } from '../../core/records/store';
import type { PointsScope, PointsFactorRule } from '../../loyalty/points/points-rules';

export interface PointsContext {
  store?: Store;
  /** `null` until the customer has chosen an order type. `null` counts as delivery. */
  orderType: OrderType | null;
  platform: 'web' | 'mobile';
  /** Translated name of the order type. */
  orderTypeName: string;
  translate: (key: string) => string;
}

const keyPrefix = 'cart.cart-components.cart-prices';

const platformPhrase = ({ platform, translate }: PointsContext) =>
  `${translate(`${keyPrefix}.from`)} ${translate(`${keyPrefix}.${platform === 'mobile' ? 'mobileApps' : 'webpage'}`)}`;

/** Returns why the order earns no points, if the store excludes this order type on this platform. */
export function noPointsReason(rules: PointsScope[], context: PointsContext): string | undefined {
  const { platform, orderTypeName, translate } = context;
  const rule = rules.find(candidate => candidate.platform === 'all' || candidate.platform === platform);
  if (!rule) return undefined;
  // Removes the comma at the end of the Greek text, which was written for another sentence.
  const platformText = rule.platform === 'all' ? '' : platformPhrase(context).replace(',', '');
  return [translate(`${keyPrefix}.points-earn-are-disabled-for`), orderTypeName, platformText]
    .filter(Boolean)
    .join(' ');
}

/** Explains why points were deducted, and by which factor the order's points were multiplied. */
export function pointsReasons(
  { deducted, factor }: { deducted?: number; factor?: PointsFactorRule },
  context: PointsContext,
): string[] {
  const { store, orderTypeName, translate } = context;
  const translateKey = (key: string) => translate(`${keyPrefix}.${key}`);
  const reasons: string[] = [];
  if (deducted && store?.overridePromoItemsForPointsSystem)
    reasons.push(
      `${translateKey('based-on-your-cart-was-removed')} ${deducted} ${translateKey('points-because-of-the-coupon')}`,
    );
  if (factor) {
    const platformText = differsByPlatform(factor, context) ? platformPhrase(context) : '';
    const percent = `${Math.round(factor.factor * 100)}%`;
    reasons.push(
      [translateKey('for-order'), orderTypeName, platformText, translateKey('used-factor'), percent]
        .filter(Boolean)
        .join(' '),
    );
  }
  return reasons;
}

/**
 * Returns whether the text has to name the platform. This is the case if website and apps have different factors, and
 * always for `altdinein`.
 */
function differsByPlatform({ factor }: PointsFactorRule, { store, orderType, platform }: PointsContext): boolean {
  if (orderType === 'altdinein') return true;
  const otherPlatform = platform === 'web' ? 'apps' : 'web';
  const otherFactor = store?.pointsSystemStoreSettings?.[orderType ?? 'delivery']?.[otherPlatform]?.factor ?? 0;
  return otherFactor > 0 && otherFactor !== factor;
}
