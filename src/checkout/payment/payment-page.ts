import type { GroupApp } from '../../core/records/group';
import type { Order } from '../../core/records/order';
import type { BillingInfo, SavedCard, StorePaymentGateway } from '../../core/records/payment';
import type { Amount } from '../../core/records/scalars';
import { settings } from '../../core/settings';
import type { AppState } from '../../core/store/root';
import { selectLanguage, selectPlatform } from '../../core/store/selectors';
import { type UrlParam, type PaymentPage, gatewayInfo } from './gateways';

export interface CardChoice {
  /** A saved card; `undefined` for a new one. */
  card?: SavedCard;
  /** True if the customer wants to save the new card. */
  shouldSaveCard?: boolean;
}

/** A payment, or the saving of a new card without a payment (`saveCard`). */
export interface Payment extends CardChoice {
  gateway: StorePaymentGateway;
  purpose: 'order' | 'saveCard' | 'reservation';
  /** The order to be paid; for a reservation, `order_id` holds its `res_id`. */
  order?: Pick<Order, 'order_id' | 'store_id' | 'formatted_address' | 'fixed_address_id'>;
  amount: Amount;
  /** True if the order was created earlier. It may have been paid meanwhile. */
  isRetry?: boolean;
}

type QueryParams = Partial<Record<UrlParam, unknown>>;

/** Returns the size of the frame for a bank's page, in pixels, so that it fits into the window. */
export function frameSize({ maxHeight = 650 }: Pick<PaymentPage, 'maxHeight'> = {}): [width: number, height: number] {
  return [Math.min(innerWidth, 700) || 400, (innerHeight > maxHeight + 50 ? maxHeight : innerHeight - 100) || 585];
}

/**
 * Returns the URL of the payment page. Missing values are sent as the text "null" or "undefined", as the pages expect.
 */
export function paymentPageUrl(payment: Payment, state: AppState, billing: BillingInfo = {}, token?: string): string {
  const { gateway, purpose, order, amount, shouldSaveCard } = payment;
  const { page } = gatewayInfo(gateway.id);
  if (!page) return '';
  const group: Partial<GroupApp> = state.groupApp.groupApp ?? {};
  const language = selectLanguage(state);
  const [width, height] = frameSize(page);
  const [marginWidth, marginHeight] = page.margin ?? [0, 0];
  const params: QueryParams = {
    ...billing,
    Authorization: state.auth.qv_token,
    save_card: purpose === 'saveCard' || null,
    save_card_from_order: purpose === 'saveCard' ? null : shouldSaveCard ? 'scfo' : 'dnsc',
    token: token ?? null,
    store_id: gateway.store_id,
    frame_width: width - marginWidth,
    frame_height: height - marginHeight,
    language_code: language,
    selectedLanguage: language,
    order_id: order?.order_id ?? null,
    user_platform: selectPlatform(state),
    grand_total: amount,
    group: group.group,
    branch_link: group.branch_link,
    type: purpose,
  };
  const keys = page.urlParams.filter(key => key !== 'type' || purpose === 'reservation');
  const host = settings().paymentPagesUrl || `https://${(page.allowsOwnHost && gateway.url) || group.domain}`;
  return `${host}/${page.path}?${keys.map(key => `${key}=${encode(params[key])}`).join('&')}`;
}

/**
 * Encodes a value like `encodeURI`, as the pages expect. Also encodes `&` and `#`, because addresses may contain them.
 */
const encode = (value: unknown) => encodeURI(`${value}`).replace(/[&#]/g, encodeURIComponent);
