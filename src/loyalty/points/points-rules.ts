import type { OrderType } from '../../core/records/delivery';
import type { GroupApp } from '../../core/records/group';
import type { Amount } from '../../core/records/scalars';
import type { Store } from '../../core/records/store';
import { textFor } from '../../ui/texts/text-for';

/** Where an order is made; "all" stands for several places with the same rule. */
export type PointsPlatform = 'web' | 'mobile' | 'kiosk' | 'all';

/** Orders of this kind earn no points. */
export interface PointsDisableRule {
  order_type: OrderType;
  platform: PointsPlatform;
}

/** Orders of this kind earn so many times their points. */
export interface PointsFactorRule extends PointsDisableRule {
  factor: number;
}

/** The order that the customer is putting together. */
interface PointsOrder {
  group: GroupApp | null;
  store: Store | undefined;
  /** Until one is chosen, it counts as delivery. */
  orderType: OrderType | null;
  platform: 'web' | 'mobile';
}

const orderTypes = ['delivery', 'takeaway', 'dinein', 'altdinein'] as const;
/** Under these names the stores keep their settings. */
const settingNames = { web: 'web', mobile: 'apps', kiosk: 'kiosk' } as const;
type Platform = keyof typeof settingNames;

const settingOf = (store: Store | undefined, order_type: OrderType, platform: Platform) =>
  store?.pointsSystemStoreSettings?.[order_type]?.[settingNames[platform]];

const isAdjusted = ({ group, store }: PointsOrder) =>
  !!group?.pointsSystem && !!group.points?.rules?.length && !!store?.pointsSystemStoreSettings?.active;

/** What multiplies the points of an order; the server has multiplied them already. */
export function pointsFactor(order: PointsOrder, points?: Amount | null): PointsFactorRule | undefined {
  const { store, platform, orderType } = order;
  const order_type = orderType ?? 'delivery';
  const factor = settingOf(store, order_type, platform)?.factor ?? 0;
  return isAdjusted(order) && Number(points) > 0 && factor > 0 ? { factor, order_type, platform } : undefined;
}

/** Where orders of this kind earn nothing; one place alone is told on the other, too. */
export function placesWithoutPoints(order: PointsOrder): PointsDisableRule[] {
  if (!isAdjusted(order)) return [];
  const order_type = order.orderType ?? 'delivery';
  const platforms = (['web', 'mobile'] as const).filter(
    platform => settingOf(order.store, order_type, platform)?.disablePointsEarn,
  );
  return platforms.length === 2
    ? [{ order_type, platform: 'all' }]
    : platforms.map(platform => ({ order_type, platform }));
}

/** All factors of a store, one for each kind of order where its places agree. */
export function factorsOf(store: Store | undefined): PointsFactorRule[] {
  const rules = rulesOf(store, (setting, rule) => {
    const { factor = 0, disablePointsEarn } = setting;
    return !disablePointsEarn && factor > 0 ? { ...rule, factor } : undefined;
  });
  return mergePlatforms(rules, (web, mobile, kiosk) => {
    // At the till, a delivery is the exception.
    const isSameAtKiosk = !store?.vl_kiosk_app_active || web.order_type === 'delivery' || kiosk?.factor === web.factor;
    return web.factor === mobile.factor && isSameAtKiosk;
  });
}

/** Where a store gives no points at all. */
export const exceptionsOf = (store: Store | undefined): PointsDisableRule[] =>
  mergePlatforms(
    rulesOf(store, ({ disablePointsEarn }, rule) => (disablePointsEarn ? rule : undefined)),
    () => true,
  );

/** A key of the dictionaries, or the store's own name for its tables. */
export function orderTypeName(type: OrderType, store: Store | undefined, language: string, base = 'en'): string {
  const storeNames = { dinein: store?.dinein_alternative_name, altdinein: store?.alt_dinein_alternative_name };
  const names = type === 'dinein' || type === 'altdinein' ? storeNames[type] : undefined;
  const name = textFor(names, language, base);
  return name ? `Dine In ${name}` : type;
}

type Setting = NonNullable<ReturnType<typeof settingOf>>;

function rulesOf<R>(
  store: Store | undefined,
  toRule: (setting: Setting, rule: PointsDisableRule) => R | undefined,
): R[] {
  const hasKiosk = store?.vl_kiosk_app_active && !store.vl_kiosk_app_disable_quenvo;
  const platforms = (['web', 'mobile', 'kiosk'] as const).filter(platform => platform !== 'kiosk' || hasKiosk);
  return orderTypes.flatMap(order_type =>
    platforms.flatMap(platform => {
      const setting = settingOf(store, order_type, platform);
      return (setting && toRule(setting, { order_type, platform })) ?? [];
    }),
  );
}

/** Rules that hold wherever a kind of order is made become one, and stand last. */
function mergePlatforms<R extends PointsDisableRule>(
  rules: R[],
  areSame: (web: R, mobile: R, kiosk?: R) => boolean,
): R[] {
  const mergedRules = orderTypes.flatMap(type => {
    const ruleOf = (name: Platform) =>
      rules.find(({ order_type, platform }) => order_type === type && platform === name);
    const [web, mobile] = [ruleOf('web'), ruleOf('mobile')];
    return web && mobile && areSame(web, mobile, ruleOf('kiosk')) ? [{ ...web, platform: 'all' as const }] : [];
  });
  const remaining = rules.filter(rule => !mergedRules.some(({ order_type }) => order_type === rule.order_type));
  return [...remaining, ...mergedRules];
}
