import {
  DestroyRef,
  InjectionToken,
  Injector,
  InputSignalWithTransform,
  Signal,
  Type,
  createEnvironmentInjector,
  inject,
  signal,
} from '@angular/core';
import type { ModalOptions } from '@ionic/angular/common';
import type { AlertButton, AlertOptions, ToastOptions } from '@ionic/core/components';
import { TranslateService } from '@ngx-translate/core';
import { withTimeout } from 'es-toolkit';
import type { ApiResult } from '../core/records/api-result';
import { reportSyntaxError } from '../start-failure';
import { startControls } from './controls';
import { isAppOutdated, lazyOnce } from './lazy-load';
import { Overlays, OverlayEntry } from './overlays';
import { plainAlert } from './plain-alert';
import { toastPosition } from './toast-position';

export interface PopupOptions extends Pick<ModalOptions, 'backdropDismiss' | 'breakpoints' | 'initialBreakpoint'> {
  /**
   * `card` is the default. `page` fills a phone's screen, `sheet` covers its lower part, `screen` fills every window,
   * and `window` shows only the content, without a frame.
   */
  shape?: 'card' | 'page' | 'sheet' | 'screen' | 'window';
  /** Maximum width and height in pixels at the default font size; the popup grows with the font. */
  size?: [width: number, height: number];
  /** Opacity of the backdrop, from 0 to 1. */
  dim?: number;
  cssClass?: string;
  /** Can't be closed by the back button or Escape. */
  persistent?: boolean;
  /** Stays open when the customer signs out. */
  keepOnSignOut?: boolean;
  /**
   * For popups that open without a tap. The popup waits until nothing else is open above the page or popup that opens
   * it. Then it opens if `whenIdle` returns true.
   */
  whenIdle?: () => boolean;
}

export interface Popup<C> {
  id: string;
  load: () => Promise<Type<C>>;
  options: PopupOptions;
}

/** Ionic's overlay controllers, loaded on first use: they are larger than the first page. */
const overlayControllers = {
  alert: lazyOnce(() => import('@ionic/angular/alert-controller').then(file => file.AlertController)),
  modal: lazyOnce(() => import('@ionic/angular/modal-controller').then(file => file.ModalController)),
  toast: lazyOnce(() => import('@ionic/angular/toast-controller').then(file => file.ToastController)),
  loading: lazyOnce(() => import('@ionic/angular/loading-controller').then(file => file.LoadingController)),
};

/** Loads all overlay controllers, so that alerts work even if the connection is lost later. */
export const loadOverlayControllers = () =>
  Promise.all([startControls(), ...Object.values(overlayControllers).map(load => load())]);

/** Declares a popup; its component is loaded when it first opens. */
export const popup = <C>(id: string, load: Popup<C>['load'], options: PopupOptions = {}): Popup<C> => ({
  id,
  load: async () => (await Promise.all([load(), startControls(), overlayControllers.modal()]))[0],
  options,
});

/** Loads the code of a popup before it opens, for example while a request is still running. */
export const preloadPopup = ({ load }: Pick<Popup<unknown>, 'load'>) => void load().catch(() => undefined);

/** Lets the component in a popup close or lock the popup. */
export interface OpenPopup<Result> {
  close(result?: Result): void;
  /** Disables the back button, Escape and the close button, for example while a request is running. */
  lock(locked: boolean): void;
  readonly locked: Signal<boolean>;
}

export const OPEN_POPUP = new InjectionToken<OpenPopup<unknown>>('open popup');

/** Popup that contains the component. It becomes the `parent` of all overlays that the component opens. */
const PARENT_POPUP = new InjectionToken<OverlayEntry>('parent popup');

/**
 * Returns the handle of the popup that contains the component. Keep it in a public field named `popup`, from which
 * `dialogs.open()` infers the type of the result.
 */
export const injectPopup = <Result = void>(): OpenPopup<Result> => inject(OPEN_POPUP);

type ResultOf<C> = C extends { popup: OpenPopup<infer Result> } ? Result : void;

type ValueOf<I> = I extends InputSignalWithTransform<infer _, infer Value> ? Value : never;

type InputsOf<C> = {
  [K in keyof C as C[K] extends InputSignalWithTransform<infer _, infer _> ? K : never]?: ValueOf<C[K]>;
};

/** Only one alert with the same `id` can be open. The default `id` is the message. */
type AlertSettings = AlertOptions & Pick<PopupOptions, 'persistent' | 'keepOnSignOut' | 'whenIdle'> & { id?: string };
type ToastSettings = ToastOptions & { id?: string };

/** Presses the last button of an alert when the customer presses Enter in its input. */
function pressLastButton({ key, target }: KeyboardEvent) {
  if (key === 'Enter' && (target as Element).matches('input'))
    [...((target as Element).closest('ion-alert')?.querySelectorAll('button') ?? [])].at(-1)?.click();
}

/** Focuses the first input of an alert and selects its text. */
function focusInput(alert: Element) {
  // The customer may already have focused an input.
  if (alert.querySelector('input:focus')) return;
  const alertInput = alert.querySelector<HTMLInputElement>('.alert-input');
  alertInput?.focus();
  alertInput?.select();
}

/**
 * Returns functions that open popups, alerts, toasts and loading indicators. Texts are translation keys or plain text.
 *
 * - Popups, loading indicators and `whenIdle` alerts close when the component or service that opened them is destroyed.
 * - All popups, and alerts that ask something, close when the customer signs out, unless `keepOnSignOut` is true.
 */
export function injectDialogs() {
  const overlays = inject(Overlays);
  const destroyRef = inject(DestroyRef);
  const injector = inject(Injector);
  const parent = inject(PARENT_POPUP, { optional: true }) ?? undefined;
  const translateService = inject(TranslateService);
  const translate = (text = ''): string => translateService.instant(text);

  async function getController<T>(load: () => Promise<Type<T>>): Promise<T> {
    const [Controller, { providers }] = await Promise.all([load(), startControls()]);
    return (
      overlays.appInjector.get(Controller, null) ??
      createEnvironmentInjector([providers, Controller], overlays.appInjector).get(Controller)
    );
  }

  /** Returns the error that replaces an alert with inputs if Ionic can't be loaded: `plainAlert` has no inputs. */
  const unreachableAlert = () => ({
    header: translate('alert'),
    message: translate('errorMessages.problem_reaching_server'),
    buttons: [{ text: 'OK', role: 'cancel' }],
  });

  /** Opens an alert; resolves with the role of the pressed button and the values of the inputs once it has closed. */
  async function alert(
    message: string,
    { id = message, persistent, keepOnSignOut, whenIdle, ...options }: AlertSettings = {},
  ) {
    const buttons = (options.buttons ?? ['OK']).map(button => (typeof button === 'string' ? { text: button } : button));
    const needsChoice = options.backdropDismiss === false && !buttons.some(({ role }) => role === 'cancel');
    const isQuestion = !!options.buttons || !!options.inputs;
    const entry: OverlayEntry = {
      id,
      persistent: persistent ?? needsChoice,
      keepOnSignOut: keepOnSignOut ?? !isQuestion,
      whenIdle,
      parent,
    };
    /** Marks the alert as busy until the button's handler has finished. */
    const busyWhile =
      (handler: NonNullable<AlertButton['handler']>): AlertButton['handler'] =>
      async inputValues => {
        entry.overlay?.setAttribute('aria-busy', 'true');
        try {
          return await handler(inputValues);
        } finally {
          entry.overlay?.removeAttribute('aria-busy');
        }
      };
    const create = async () => {
      // Without a connection, browsers may wait minutes for the file of the controller. `plainAlert` needs no file.
      const alertController = await withTimeout(() => getController(overlayControllers.alert), 10_000).catch(
        () => null,
      );
      const translatedOptions = {
        header: translate(options.header ?? 'alert'),
        message: translate(message),
        buttons: buttons.map(({ handler, ...button }) => ({
          ...button,
          text: translate(button.text),
          handler: handler && busyWhile(handler),
        })),
      };
      if (entry.isClosed) return undefined;
      // Toasts in the middle of the screen would hide the question.
      const toasts = isQuestion ? document.querySelectorAll('ion-toast') : [];
      for (const toast of toasts) if (toast.position === 'middle') void toast.dismiss();
      if (!alertController)
        return plainAlert(options.inputs ? unreachableAlert() : { ...translatedOptions, persistent: entry.persistent });
      const overlay = await alertController.create({
        ...options,
        ...translatedOptions,
        inputs: (options.inputs ?? []).map(input => ({
          ...input,
          attributes: { onKeyDown: pressLastButton, ...input.attributes },
          placeholder: translate(input.placeholder),
          label: translate(input.label),
        })),
      });
      // Ionic 9: the alert focuses itself when it appears, so the input is focused afterwards.
      overlay.addEventListener('didPresent', () => setTimeout(() => focusInput(overlay)));
      return overlay;
    };
    const detail = await overlays.show(entry, create, whenIdle && destroyRef);
    return { role: detail?.role, values: detail?.data?.values as Record<string, string> | undefined };
  }

  async function confirm(
    message: string,
    { yes = 'yes', no = 'cancel', ...options }: AlertSettings & { yes?: string; no?: string } = {},
  ) {
    const buttons = [
      { text: no, role: 'cancel' },
      { text: yes, role: 'confirm' },
    ];
    return (await alert(message, { backdropDismiss: false, buttons, ...options })).role === 'confirm';
  }

  /**
   * Shows a message for three seconds, in the middle of the screen unless it would cover a field. Replaces the previous
   * toast with the same `id`. A toast above a popup, or above an alert with an input, closes together with it.
   */
  async function toast(message: string, { id = 'toast', ...options }: ToastSettings = {}) {
    const close = {
      icon: 'assets/icons/close.svg',
      role: 'cancel',
      htmlAttributes: { 'aria-label': translate('ui.close') },
    };
    overlays.close(id);
    const entry: OverlayEntry = {
      id,
      keepOnSignOut: true,
      isTransient: true,
      parent: overlays.alertWithInput() ?? parent,
    };
    await overlays.show(entry, async () => {
      const toastController = await getController(overlayControllers.toast).catch(() => void alert(message));
      if (!toastController || entry.isClosed) return undefined;
      return toastController.create({
        color: 'danger',
        duration: 3000,
        position: toastPosition(),
        buttons: [close],
        ...options,
        header: translate(options.header),
        message: translate(message),
      });
    });
  }

  /** Covers the screen with a loading indicator until the returned function is called, for at most 30 seconds. */
  function showSpinner(message = 'loading-please-wait') {
    const entry: OverlayEntry = { id: Symbol(message), persistent: true, keepOnSignOut: true };
    const create = async () => {
      const loadingController = await getController(overlayControllers.loading).catch(() => undefined);
      if (!loadingController || entry.isClosed) return undefined;
      return loadingController.create({ message: translate(message), duration: 30_000 });
    };
    void overlays.show(entry, create, destroyRef);
    return () => overlays.end(entry);
  }

  /**
   * Returns the server's message, as a translation key or plain text: why it refused a request, or a note on its
   * success. `comment_id` is a code, unless a store has replaced it by a Greek text. Some operations have a `section`
   * of their own in the dictionaries.
   */
  function serverMessage({ success, comment_id: id, comments }: ApiResult, section = 'errorMessages'): string {
    const keys = [`${section}.${id}`, `errorMessages.${id}`, `${id}`];
    const key = id && keys.find(key => translateService.hasTranslationKey(key));
    const text = id && /[Α-Ωα-ω]/.test(id) ? id : comments;
    if (id && !key && !text) console.warn(`The dictionaries have no text for "${id}"`);
    return key || text || (success ? 'success' : 'errorMessages.general_error');
  }

  // A response with `success` can be an error, too, if it lacks data that the app needs.
  const alertError = (result: ApiResult, section?: string) =>
    alert(serverMessage({ ...result, success: false }, section));
  const alertUnreachable = () => alert('errorMessages.problem_reaching_server');

  /**
   * Tells the customer that a part of the app couldn't be loaded. If there is a connection, the alert offers a restart,
   * because the app may have been updated, and because Firefox never retries a script that failed to load.
   */
  async function alertLoadFailure(error: unknown, restart = () => location.reload()) {
    if (error instanceof SyntaxError) reportSyntaxError(error);
    const isOutdated = await isAppOutdated();
    if (isOutdated === undefined) return void alertUnreachable();
    const message = isOutdated ? 'newer-app' : 'something-went-wrong-check-your-internet-connection';
    if (await confirm(`errorMessages.${message}`, { id: 'restart-app', yes: 'restart-app', keepOnSignOut: true }))
      restart();
  }

  /** Shows a spinner until `promise` settles, and an alert if it rejects. */
  const loadWithSpinner = <T>(promise: Promise<T>) =>
    overlays.withLoadingIndicator(promise).catch(error => void alertLoadFailure(error));

  /**
   * Opens a popup; resolves with the value passed to `close()`, or with null if the popup didn't open, for example
   * because one with the same `id` is open.
   */
  async function open<C>({ id, load, options }: Popup<C>, inputs: InputsOf<C> = {}, overrides: PopupOptions = {}) {
    const {
      shape = 'card',
      size,
      dim,
      cssClass,
      persistent,
      keepOnSignOut,
      whenIdle,
      ...modalOptions
    } = { ...options, ...overrides };
    const entry: OverlayEntry = { id, persistent, keepOnSignOut, whenIdle, parent };
    const isLocked = signal(false);
    const handle: OpenPopup<unknown> = {
      close: result => overlays.end(entry, result),
      lock: shouldLock => {
        isLocked.set(shouldLock);
        entry.persistent = shouldLock || persistent;
      },
      locked: isLocked.asReadonly(),
    };
    const providers = [
      { provide: OPEN_POPUP, useValue: handle },
      { provide: PARENT_POPUP, useValue: entry },
    ];
    const create = async () => {
      const component = await load().catch(error => void alertLoadFailure(error));
      if (!component) return undefined;
      const modalController = await getController(overlayControllers.modal);
      if (entry.isClosed) return undefined;
      const modal = await modalController.create({
        component,
        componentProps: inputs,
        cssClass: ['popup', `popup-${shape}`, id, ...(cssClass?.split(' ') ?? [])],
        backdropDismiss: false,
        // Lets customers scroll the content of a sheet without expanding the sheet first.
        expandToScroll: false,
        injector: Injector.create({ providers, parent: injector }),
        ...modalOptions,
      });
      const sizes = { width: size && `${size[0] / 16}rem`, height: size && `${size[1] / 16}rem`, dim: dim?.toString() };
      for (const [name, value] of Object.entries(sizes)) modal.style.setProperty(`--popup-${name}`, value ?? null);
      return modal;
    };
    const detail = await overlays.show(entry, create, destroyRef);
    return detail ? (detail.data as ResultOf<C> | undefined) : null;
  }

  /** Closes the popup, alert or toast with this `id`, even if it is still loading. */
  const close = (id: string) => overlays.close(id);

  /**
   * Resolves once nothing is open above the calling page or popup. Never resolves if the page or popup is destroyed
   * first.
   */
  const whenNothingOpen = () => overlays.whenNothingOpen(destroyRef, parent);

  /** Keeps `whenIdle` popups waiting until `promise` settles, because the customer is about to open something. */
  const holdBackUntil = (promise: Promise<unknown>) => void overlays.holdBackUntil(promise);

  /** Returns whether nothing is open or opening above the calling page or popup. Toasts don't count. */
  const isNothingOpen = () => overlays.isNothingOpen(parent);

  return {
    alert,
    confirm,
    toast,
    showSpinner,
    serverMessage,
    alertError,
    alertUnreachable,
    alertLoadFailure,
    loadWithSpinner,
    open,
    close,
    whenNothingOpen,
    isNothingOpen,
    holdBackUntil,
  };
}

export type Dialogs = ReturnType<typeof injectDialogs>;
