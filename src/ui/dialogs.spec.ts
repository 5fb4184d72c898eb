import {
  ChangeDetectionStrategy,
  Component,
  EnvironmentInjector,
  Injector,
  createEnvironmentInjector,
  runInInjectionContext,
} from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AlertController } from '@ionic/angular/alert-controller';
import { LoadingController } from '@ionic/angular/loading-controller';
import { ModalController } from '@ionic/angular/modal-controller';
import { ToastController } from '@ionic/angular/toast-controller';
import type { AlertButton } from '@ionic/core/components';
import { provideStore } from '@ngrx/store';
import { TranslateService, provideTranslateService } from '@ngx-translate/core';
import { delay } from 'es-toolkit';
import { SetLoginState } from '../core/store/auth';
import { reducers } from '../core/store/root';
import { forgetCustomer } from '../core/store/sign-out';
import { injectState } from '../core/store/state';
import { injectDialogs, popup } from './dialogs';

@Component({ template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class Content {}

function createDeferred<T>() {
  let resolve!: (value: T) => void;
  const promise = new Promise<T>(done => (resolve = done));
  return { promise, resolve };
}

/** Creates plain elements that behave like Ionic's overlays. */
class FakeController {
  /** Delays `present()`: until it resolves, the overlay exists, but isn't visible. */
  presentDelay: Promise<void> | undefined;

  constructor(private readonly tag: string) {}

  async create(options: object) {
    const overlay = document.createElement(this.tag);
    overlay.className = 'overlay-hidden';
    const dismissed = createDeferred<{ data?: unknown; role?: string }>();
    document.body.append(overlay);
    return Object.assign(overlay, options, {
      present: async () => {
        await this.presentDelay;
        overlay.classList.remove('overlay-hidden');
      },
      onDidDismiss: () => dismissed.promise,
      dismiss: async (data?: unknown, role?: string) => {
        overlay.remove();
        dismissed.resolve({ data, role });
      },
    });
  }
}

const shownOverlays = (tag = 'ion-modal') => [...document.querySelectorAll(`${tag}:not(.overlay-hidden)`)];

function pressBack() {
  const handlers: { priority: number; handler: () => void }[] = [];
  const register = (priority: number, handler: () => void) => handlers.push({ priority, handler });
  document.dispatchEvent(new CustomEvent('ionBackButton', { detail: { register } }));
  handlers.sort((a, b) => b.priority - a.priority)[0]?.handler();
  return delay(0);
}

describe('dialogs', () => {
  const loadContent = async () => Content;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        provideStore(reducers),
        { provide: ModalController, useValue: new FakeController('ion-modal') },
        { provide: AlertController, useValue: new FakeController('ion-alert') },
        { provide: ToastController, useValue: new FakeController('ion-toast') },
        { provide: LoadingController, useValue: new FakeController('ion-loading') },
      ],
    });
  });

  function createOwner() {
    const injector = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
    return { dialogs: runInInjectionContext(injector, injectDialogs), end: () => injector.destroy() };
  }

  it('opens only one popup with the same id at a time', async () => {
    const productPopup = popup('product', loadContent);
    const firstResult = createOwner().dialogs.open(productPopup);
    expect(await createOwner().dialogs.open(productPopup)).toBeNull();
    await delay(0);
    expect(shownOverlays()).toHaveLength(1);

    createOwner().dialogs.close('product');
    await firstResult;
    void createOwner().dialogs.open(productPopup);
    await delay(0);
    expect(shownOverlays()).toHaveLength(1);
  });

  it('closes the popups and loading indicators of a destroyed component, but not its alerts', async () => {
    const page = createOwner();
    void page.dialogs.open(popup('product', loadContent));
    page.dialogs.showSpinner();
    void page.dialogs.alert('Saved');
    await delay(0);
    page.end();
    await delay(0);
    expect([shownOverlays(), shownOverlays('ion-loading'), shownOverlays('ion-alert')].map(all => all.length)).toEqual([
      0, 0, 1,
    ]);
  });

  it('closes popups and questions when the customer signs out, except those with `keepOnSignOut`', async () => {
    const state = TestBed.runInInjectionContext(injectState);
    state.dispatch(new SetLoginState('login_completed'));
    const { dialogs } = createOwner();
    const download = createDeferred<typeof Content>();
    void dialogs.open(popup('pizza', loadContent, { keepOnSignOut: true }));
    void dialogs.open(popup('address', loadContent));
    void dialogs.alert('Order sent');
    const lateResult = dialogs.open(popup('card', () => download.promise));
    const isConfirmed = dialogs.confirm('Delete your account?');
    await delay(0);
    state.dispatch(...forgetCustomer());
    void dialogs.toast('You have been signed out');
    void dialogs.open(popup('sign-in', loadContent));
    download.resolve(Content);
    expect(await isConfirmed).toBe(false);
    expect(await lateResult).toBeNull();
    await delay(0);
    expect(shownOverlays()).toMatchObject([
      { cssClass: ['popup', 'popup-card', 'pizza'] },
      { cssClass: expect.arrayContaining(['sign-in']) },
    ]);
    expect(shownOverlays('ion-alert')).toMatchObject([{ message: 'Order sent' }]);
    expect(shownOverlays('ion-toast')).toHaveLength(1);
  });

  it('opens no popup if the calling component is destroyed while the popup is loading', async () => {
    const page = createOwner();
    const download = createDeferred<typeof Content>();
    const result = page.dialogs.open(popup('product', () => download.promise));
    page.dialogs.showSpinner();
    page.end();
    download.resolve(Content);
    expect(await result).toBeNull();
    await delay(0);
    expect(document.body.children).toHaveLength(0);
    expect(await page.dialogs.open(popup('product', loadContent))).toBeNull();
  });

  const failingPopup = popup('product', () => Promise.reject(new Error('offline')));

  it('shows an alert if a popup fails to load', async () => {
    expect(await createOwner().dialogs.open(failingPopup)).toBeNull();
    await expect
      .poll(() => shownOverlays('ion-alert'))
      .toMatchObject([{ message: 'errorMessages.problem_reaching_server' }]);
  });

  it('opens a popup even if the previous attempt to load it failed', async () => {
    const { dialogs } = createOwner();
    await dialogs.open(failingPopup);
    void dialogs.open(popup('product', loadContent));
    await delay(0);
    expect(shownOverlays()).toHaveLength(1);
  });

  it('closes the top popup or alert with the back button, except `persistent` ones', async () => {
    const { dialogs } = createOwner();
    void dialogs.open(popup('paused', loadContent, { persistent: true }));
    await delay(0);
    void dialogs.open(popup('product', loadContent));
    await delay(0);
    const isConfirmed = dialogs.confirm('Delete it?');
    await delay(0);

    await pressBack();
    expect(await isConfirmed).toBe(false);
    expect(shownOverlays()).toHaveLength(2);
    await pressBack();
    expect(shownOverlays()).toHaveLength(1);
    await pressBack();
    expect(shownOverlays()).toHaveLength(1);
  });

  it('opens `whenIdle` popups and alerts one after another, except those that are no longer needed', async () => {
    vi.useFakeTimers();
    const advance = () => vi.advanceTimersByTimeAsync(500);
    const [page, destroyedPage] = [createOwner(), createOwner()];
    void page.dialogs.open(popup('product', loadContent));
    const queuedResults = [
      page.dialogs.open(popup('coupons', loadContent), {}, { whenIdle: () => true }),
      page.dialogs.alert('We are closed', { whenIdle: () => false }),
      destroyedPage.dialogs.alert('Your cart is old', { whenIdle: () => true }),
      page.dialogs.alert('Your name?', { whenIdle: () => true }),
    ];
    await advance();
    destroyedPage.end();
    await advance();
    expect(shownOverlays()).toMatchObject([{ cssClass: expect.arrayContaining(['product']) }]);
    expect(shownOverlays('ion-alert')).toHaveLength(0);

    page.dialogs.close('product');
    await advance();
    await advance();
    expect(shownOverlays()).toMatchObject([{ cssClass: expect.arrayContaining(['coupons']) }]);
    expect(shownOverlays('ion-alert')).toHaveLength(0);
    page.dialogs.close('coupons');
    await advance();
    await advance();
    expect(shownOverlays('ion-alert')).toMatchObject([{ message: 'Your name?' }]);
    page.dialogs.close('Your name?');
    await Promise.all(queuedResults);
  });

  it('opens a waiting `whenIdle` popup immediately if the customer requests it', async () => {
    vi.useFakeTimers();
    const { dialogs } = createOwner();
    void dialogs.open(popup('coupons', loadContent), {}, { whenIdle: () => true });
    await vi.advanceTimersByTimeAsync(0);
    expect(shownOverlays()).toHaveLength(0);
    void dialogs.open(popup('coupons', loadContent));
    await vi.advanceTimersByTimeAsync(0);
    expect(shownOverlays()).toHaveLength(1);
  });

  it('keeps a `whenIdle` popup waiting if another popup has opened during its download', async () => {
    vi.useFakeTimers();
    const { dialogs } = createOwner();
    const download = createDeferred<typeof Content>();
    const coupons = popup('coupons', () => download.promise);
    void dialogs.open(coupons, {}, { whenIdle: () => true });
    await vi.advanceTimersByTimeAsync(500);
    void dialogs.open(popup('product', loadContent));
    await vi.advanceTimersByTimeAsync(0);
    download.resolve(Content);
    await vi.advanceTimersByTimeAsync(1000);
    expect(shownOverlays()).toMatchObject([{ cssClass: expect.arrayContaining(['product']) }]);

    dialogs.close('product');
    await vi.advanceTimersByTimeAsync(1000);
    expect(shownOverlays()).toMatchObject([{ cssClass: expect.arrayContaining(['coupons']) }]);
  });

  it('counts a popup as open while it is still being presented', async () => {
    const { dialogs } = createOwner();
    const presented = createDeferred<void>();
    TestBed.inject<FakeController>(ModalController as never).presentDelay = presented.promise;
    void dialogs.open(popup('product', loadContent));
    await delay(0);
    expect([shownOverlays().length, dialogs.isNothingOpen()]).toEqual([0, false]);
    presented.resolve();
    await delay(0);
    expect([shownOverlays().length, dialogs.isNothingOpen()]).toEqual([1, false]);
  });

  const dialogsInPopup = () =>
    runInInjectionContext((shownOverlays()[0] as unknown as { injector: Injector }).injector, injectDialogs);

  it('closes the toast of a popup together with the popup', async () => {
    const { dialogs } = createOwner();
    void dialogs.open(popup('invoice', loadContent));
    await delay(0);
    void dialogsInPopup().toast('Only digits');
    await delay(0);
    expect(shownOverlays('ion-toast')).toHaveLength(1);
    dialogs.close('invoice');
    await delay(0);
    expect(shownOverlays('ion-toast')).toHaveLength(0);
  });

  it('keeps a toast that a popup opens immediately before the popup closes, such as "Saved"', async () => {
    const { dialogs } = createOwner();
    void dialogs.open(popup('invoice', loadContent));
    await delay(0);
    void dialogsInPopup().toast('Saved');
    dialogs.close('invoice');
    await delay(0);
    expect(shownOverlays('ion-toast')).toMatchObject([{ message: 'Saved' }]);
  });

  it('if a toast opens while an alert asks for input, closes the toast together with the alert', async () => {
    const { dialogs } = createOwner();
    void dialogs.alert('Your plate?', { inputs: [{ name: 'plate' }] });
    await delay(0);
    shownOverlays('ion-alert')[0].append(document.createElement('input'));
    void dialogs.toast('Too short');
    await delay(0);
    dialogs.close('Your plate?');
    await delay(0);
    expect(shownOverlays('ion-toast')).toHaveLength(0);
  });

  it("marks an alert as busy until its button's handler has finished", async () => {
    const handlerResult = createDeferred<boolean>();
    void createOwner().dialogs.alert('Code', { buttons: [{ text: 'OK', handler: () => handlerResult.promise }] });
    await delay(0);
    const [alert] = shownOverlays('ion-alert') as HTMLIonAlertElement[];
    const [okButton] = alert.buttons as AlertButton[];
    const pressResult = okButton.handler!({});
    expect(alert.hasAttribute('aria-busy')).toBe(true);
    handlerResult.resolve(false);
    expect(await pressResult).toBe(false);
    expect(alert.hasAttribute('aria-busy')).toBe(false);
  });

  it('closes the previous toast when another one opens, and all toasts that would hide a question', async () => {
    const { dialogs } = createOwner();
    void dialogs.toast('First');
    await delay(0);
    void dialogs.toast('Second');
    await delay(0);
    expect(shownOverlays('ion-toast')).toMatchObject([{ message: 'Second' }]);
    void dialogs.toast('Coupon', { id: 'coupon' });
    void dialogs.toast('Offline', { id: 'connection', position: 'bottom' });
    await delay(0);
    void dialogs.confirm('Delete?');
    await delay(0);
    expect(shownOverlays('ion-toast')).toMatchObject([{ message: 'Offline' }]);
  });

  it.each([
    [{ comment_id: 'sold-out' }, 'errorMessages.sold-out'],
    [{ comment_id: 'rated' }, 'reviews.rated'],
    [{ comment_id: 'closed' }, 'closed'],
    [{ comment_id: 'unheard-of', comments: 'Try later' }, 'Try later'],
    [{ comment_id: 'Κλειστά σήμερα', comments: 'closed-today' }, 'Κλειστά σήμερα'],
    [{ comments: 'Try later' }, 'Try later'],
    [{ comment_id: 'unheard-of' }, 'errorMessages.general_error'],
    [{ success: true, comment_id: 'unheard-of' }, 'success'],
    [{}, 'errorMessages.general_error'],
  ])('returns the message for the response %o', (response, message) => {
    const translateService = TestBed.inject(TranslateService);
    translateService.setTranslation('en', {
      closed: 'We are closed',
      errorMessages: { 'sold-out': 'Sold out' },
      reviews: { rated: 'Done' },
    });
    translateService.use('en');
    expect(createOwner().dialogs.serverMessage(response, 'reviews')).toBe(message);
  });
});
