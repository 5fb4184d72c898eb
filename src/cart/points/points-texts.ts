import type { OrderType } from '../../core/records/delivery';
import type { Store } from '../../core/records/store';
import type { PointsDisableRule, PointsFactorRule } from '../../loyalty/points/points-rules';

export interface PointsContext {
  store?: Store;
  /** `null` until the customer has chosen an order type. `null` counts as delivery. */
  orderType: OrderType | null;
  platform: 'web' | 'mobile';
  /** Translated name of the order type. */
  methodName: string;
  translate: (key: string) => string;
}

const keyPrefix = 'cart.cart-components.cart-prices';

const placeText = ({ platform, translate }: PointsContext) =>
  `${translate(`${keyPrefix}.from`)} ${translate(`${keyPrefix}.${platform === 'mobile' ? 'mobileApps' : 'webpage'}`)}`;

/** Returns why the order earns no points, if the store excludes this order type on this platform. */
export function noPointsReason(rules: PointsDisableRule[], context: PointsContext): string | undefined {
  const { platform, methodName, translate } = context;
  const rule = rules.find(candidate => candidate.platform === 'all' || candidate.platform === platform);
  if (!rule) return undefined;
  // Removes the comma at the end of the Greek text, which was written for another sentence.
  const place = rule.platform === 'all' ? '' : placeText(context).replace(',', '');
  return [translate(`${keyPrefix}.points-earn-are-disabled-for`), methodName, place].filter(Boolean).join(' ');
}

/** Returns explanations for deducted points and for a special factor, one per paragraph. */
export function pointsReasons(
  { deducted, factor }: { deducted?: number; factor?: PointsFactorRule },
  context: PointsContext,
): string[] {
  const { store, methodName, translate } = context;
  const translateKey = (key: string) => translate(`${keyPrefix}.${key}`);
  const reasons: string[] = [];
  if (deducted && store?.overridePromoItemsForPointsSystem)
    reasons.push(
      `${translateKey('based-on-your-cart-was-removed')} ${deducted} ${translateKey('points-because-of-the-coupon')}`,
    );
  if (factor) {
    const place = isOnlyHere(factor, context) ? placeText(context) : '';
    const percent = `${Math.round(factor.factor * 100)}%`;
    reasons.push(
      [translateKey('for-order'), methodName, place, translateKey('used-factor'), percent].filter(Boolean).join(' '),
    );
  }
  return reasons;
}

/** Returns whether website and apps have different factors, so that the text has to name the platform. */
function isOnlyHere({ factor }: PointsFactorRule, { store, orderType, platform }: PointsContext): boolean {
  if (orderType === 'altdinein') return true;
  const elsewhere = platform === 'web' ? 'apps' : 'web';
  const other = store?.pointsSystemStoreSettings?.[orderType ?? 'delivery']?.[elsewhere]?.factor ?? 0;
  return other > 0 && other !== factor;
}
