import type { OrderType } from '../../core/records/delivery';
import type { GroupApp } from '../../core/records/group';
import type { Amount } from '../../core/records/scalars';
import type { Store } from '../../core/records/store';
import { textFor } from '../../ui/texts/text-for';

/** Platform on which an order is placed; "all" if a rule is the same on all platforms. */
export type PointsPlatform = 'web' | 'mobile' | 'kiosk' | 'all';

/** Order type and platform to which a rule for points applies. */
export interface PointsScope {
  order_type: OrderType;
  platform: PointsPlatform;
}

/** Order type and platform for which the points of an order are multiplied by `factor`. */
export interface PointsFactorRule extends PointsScope {
  factor: number;
}

/** The order that the customer is preparing. */
interface PointsOrder {
  group: GroupApp | null;
  store: Store | undefined;
  /** Null until the customer chooses an order type; the rules for delivery apply until then. */
  orderType: OrderType | null;
  platform: 'web' | 'mobile';
}

const orderTypes = ['delivery', 'takeaway', 'dinein', 'altdinein'] as const;
/** Names of the platforms in the stores' settings. */
const settingNames = { web: 'web', mobile: 'apps', kiosk: 'kiosk' } as const;
type Platform = keyof typeof settingNames;

const settingOf = (store: Store | undefined, order_type: OrderType, platform: Platform) =>
  store?.pointsSystemStoreSettings?.[order_type]?.[settingNames[platform]];

const hasStoreSettings = ({ group, store }: PointsOrder) =>
  !!group?.pointsSystem && !!group.points?.rules?.length && !!store?.pointsSystemStoreSettings?.active;

/**
 * Returns the factor for the points of an order. Only for display: the server has already multiplied `points` by it.
 */
export function pointsFactor(order: PointsOrder, points?: Amount | null): PointsFactorRule | undefined {
  const { store, platform, orderType } = order;
  const order_type = orderType ?? 'delivery';
  const factor = settingOf(store, order_type, platform)?.factor ?? 0;
  return hasStoreSettings(order) && Number(points) > 0 && factor > 0 ? { factor, order_type, platform } : undefined;
}

/** Returns all platforms on which this type of order earns no points, not only the customer's own platform. */
export function platformsWithoutPoints(order: PointsOrder): PointsScope[] {
  if (!hasStoreSettings(order)) return [];
  const order_type = order.orderType ?? 'delivery';
  const platforms = (['web', 'mobile'] as const).filter(
    platform => settingOf(order.store, order_type, platform)?.disablePointsEarn,
  );
  return platforms.length === 2
    ? [{ order_type, platform: 'all' }]
    : platforms.map(platform => ({ order_type, platform }));
}

/**
 * Returns the factors by which a store multiplies points. If all platforms have the same factor for an order type,
 * returns a single rule for this type.
 */
export function factorsOf(store: Store | undefined): PointsFactorRule[] {
  const rules = rulesOf(store, (setting, rule) => {
    const { factor = 0, disablePointsEarn } = setting;
    return !disablePointsEarn && factor > 0 ? { ...rule, factor } : undefined;
  });
  return mergePlatforms(rules, (web, mobile, kiosk) => {
    // Kiosks take no orders for delivery, so their factor for delivery doesn't matter.
    const isSameAtKiosk = !store?.vl_kiosk_app_active || web.order_type === 'delivery' || kiosk?.factor === web.factor;
    return web.factor === mobile.factor && isSameAtKiosk;
  });
}

/**
 * Returns the order types and platforms for which a store gives no points. If only the kiosk gives points for an order
 * type, returns a rule for each of the other platforms.
 */
export const disabledRulesOf = (store: Store | undefined): PointsScope[] =>
  mergePlatforms(
    rulesOf(store, ({ disablePointsEarn }, rule) => (disablePointsEarn ? rule : undefined)),
    (web, _, kiosk) => !!kiosk || !platformsOf(store, web.order_type).includes('kiosk'),
  );

/**
 * Returns the store's name for dine-in, such as "Dine In Garden". Without such a name, returns `type`, which is also a
 * translation key.
 */
export function orderTypeName(
  type: OrderType,
  store: Store | undefined,
  language: string,
  fallbackLanguage = 'en',
): string {
  const storeNames = { dinein: store?.dinein_alternative_name, altdinein: store?.alt_dinein_alternative_name };
  const names = type === 'dinein' || type === 'altdinein' ? storeNames[type] : undefined;
  const name = textFor(names, language, fallbackLanguage);
  return name ? `Dine In ${name}` : type;
}

/** Returns the platforms on which customers can place this type of order. Kiosks take no orders for delivery. */
function platformsOf(store: Store | undefined, order_type: OrderType): Platform[] {
  const hasKiosk = store?.vl_kiosk_app_active && !store.vl_kiosk_app_disable_quenvo;
  return hasKiosk && order_type !== 'delivery' ? ['web', 'mobile', 'kiosk'] : ['web', 'mobile'];
}

type Setting = NonNullable<ReturnType<typeof settingOf>>;

function rulesOf<R>(store: Store | undefined, toRule: (setting: Setting, rule: PointsScope) => R | undefined): R[] {
  return orderTypes.flatMap(order_type =>
    platformsOf(store, order_type).flatMap(platform => {
      const setting = settingOf(store, order_type, platform);
      return (setting && toRule(setting, { order_type, platform })) ?? [];
    }),
  );
}

/**
 * Merges the rules of an order type into one rule for "all" platforms if `areSame` returns true for them. Merged rules
 * come last.
 */
function mergePlatforms<R extends PointsScope>(rules: R[], areSame: (web: R, mobile: R, kiosk?: R) => boolean): R[] {
  const mergedRules = orderTypes.flatMap(type => {
    const ruleOf = (name: Platform) =>
      rules.find(({ order_type, platform }) => order_type === type && platform === name);
    const [web, mobile] = [ruleOf('web'), ruleOf('mobile')];
    return web && mobile && areSame(web, mobile, ruleOf('kiosk')) ? [{ ...web, platform: 'all' as const }] : [];
  });
  const unmergedRules = rules.filter(rule => !mergedRules.some(({ order_type }) => order_type === rule.order_type));
  return [...unmergedRules, ...mergedRules];
}
