import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import type { CartProduct } from '../../core/records/product';
import { useSettings } from '../../core/settings';
import { SetCurrentStoreId, SetGroupApp, SetSessionID } from '../../core/store/app';
import { SetCartPrices, SetCartProducts } from '../../core/store/cart';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from './analytics';
import type { UsageDetails } from './usage-fields';

const line = (more: Partial<CartProduct>) => ({ cart_id: '1', product_id: 'pie', ...more }) as CartProduct;

describe('analytics messages', () => {
  let sentMessages: Record<string, unknown>[];
  let state: ReturnType<typeof injectState>;
  let analytics: AnalyticsService;

  beforeEach(() => {
    vi.useFakeTimers();
    sentMessages = [];
    vi.stubGlobal('fetch', async (_: string, { body }: RequestInit) => {
      sentMessages.push(JSON.parse((body as URLSearchParams).get('MessageBody')!));
      return Response.json({});
    });
    useSettings({ usageMessagesUrl: 'https://usage.example' });
    TestBed.configureTestingModule({ providers: [provideStore(reducers)] });
    analytics = TestBed.inject(AnalyticsService);
    state = TestBed.runInInjectionContext(injectState);
    state.dispatch(new SetSessionID('session'), new SetCurrentStoreId('harbour'));
  });

  it('are queued until the group is loaded, then sent in order', async () => {
    for (const action of ['app_loaded', 'catalog_loaded']) analytics.report(action);
    state.dispatch(new SetGroupApp({ group: 'pondic' }));
    await vi.advanceTimersByTimeAsync(4000);
    expect(sentMessages).toEqual([]);
    await vi.advanceTimersByTimeAsync(1100);
    expect(sentMessages).toMatchObject([
      { action_id: 'app_loaded', group: 'pondic', store_id: 'harbour', session_id: 'session', platform: 'browser' },
      { action_id: 'catalog_loaded', mobile: null },
    ]);
  });

  it.each<[string, UsageDetails, object[]]>([
    ['selected_coupon', {}, []],
    ['selected_coupon', { coupon_description: 'Pie' }, [{ coupon_description: 'Pie' }]],
    ['delivery_method', { address: null }, [{ formatted_address: '' }]],
    ['submit_mobile_button', { mobile: '690' }, [{ mobile: '690' }]],
    ['cart_calculation', {}, [{ grand_total: 12, cart_products: 5 }]],
    ['set_preorder_date_time', {}, []],
  ])('report the action "%s" with the details %o as %j', async (action, details, messages) => {
    state.dispatch(
      new SetGroupApp({ group: 'pondic' }),
      new SetCartProducts([line({ quantity: 3 }), line({ quantity: 2, disable_qty: true }), line({})]),
      new SetCartPrices({ grand_total: 12, deliveryCost: 0, amountToMinimumOrder: '0' }),
    );
    analytics.report(action, details);
    await vi.advanceTimersByTimeAsync(500);
    expect(sentMessages).toMatchObject(messages);
  });
});
