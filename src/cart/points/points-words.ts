import type { OrderType } from '../../core/records/delivery';
import type { Store } from '../../core/records/store';
import type { PointsDisableRule, PointsFactorRule } from '../../loyalty/points/points-rules';

export interface PointsContext {
  store?: Store;
  /** Until one is chosen, it counts as delivery. */
  orderType: OrderType | null;
  platform: 'web' | 'mobile';
  /** The method in the customer's words. */
  methodName: string;
  translate: (key: string) => string;
}

const keyPrefix = 'cart.cart-components.cart-prices';

const placeText = ({ platform, translate }: PointsContext) =>
  `${translate(`${keyPrefix}.from`)} ${translate(`${keyPrefix}.${platform === 'mobile' ? 'mobileApps' : 'webpage'}`)}`;

/** Why the order earns nothing, where the store has said so for this kind of order here. */
export function noPointsReason(rules: PointsDisableRule[], context: PointsContext): string | undefined {
  const { platform, methodName, translate } = context;
  const rule = rules.find(candidate => candidate.platform === 'all' || candidate.platform === platform);
  if (!rule) return undefined;
  // The Greek words for the place end with the comma of another sentence.
  const place = rule.platform === 'all' ? '' : placeText(context).replace(',', '');
  return [translate(`${keyPrefix}.points-earn-are-disabled-for`), methodName, place].filter(Boolean).join(' ');
}

/** How the points of the order have come about, beyond the usual; a paragraph each. */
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

/** Whether the factor differs between web site and apps, which is worth saying. */
function isOnlyHere({ factor }: PointsFactorRule, { store, orderType, platform }: PointsContext): boolean {
  if (orderType === 'altdinein') return true;
  const elsewhere = platform === 'web' ? 'apps' : 'web';
  const other = store?.pointsSystemStoreSettings?.[orderType ?? 'delivery']?.[elsewhere]?.factor ?? 0;
  return other > 0 && other !== factor;
}
