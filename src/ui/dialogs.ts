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
import { startControls } from './controls';
import { isReplaced, lazyOnce } from './lazy-load';
import { Overlays, OverlayEntry } from './overlays';
import { plainAlert } from './plain-alert';
import { toastPosition } from './toast-position';

export interface PopupOptions extends Pick<ModalOptions, 'backdropDismiss' | 'breakpoints' | 'initialBreakpoint'> {
  /**
   * A card by default. A page fills a phone, a sheet stands on its lower edge, a screen fills every window, and a window
   * shows the content alone.
   */
  shape?: 'card' | 'page' | 'sheet' | 'screen' | 'window';
  /** Greatest width and height in pixels, as long as letters have their usual size: the popup grows with them. */
  size?: [width: number, height: number];
  /** How dark what lies behind gets, from 0 to 1. */
  dim?: number;
  cssClass?: string;
  /** Neither the back button nor Escape closes it. */
  persistent?: boolean;
  /** Acts for no customer: it stays open when they sign out. */
  keepOnSignOut?: boolean;
  /**
   * Opens without a tap: it waits until the customer is done with all that lies above the page, or above the popup that
   * it belongs to, and tells then whether it is still wanted.
   */
  whenIdle?: () => boolean;
}

export interface Popup<C> {
  id: string;
  load: () => Promise<Type<C>>;
  options: PopupOptions;
}

/** What opens above the page weighs more than the first page itself, so it comes later. */
const controls = {
  alert: lazyOnce(() => import('@ionic/angular/alert-controller').then(file => file.AlertController)),
  modal: lazyOnce(() => import('@ionic/angular/modal-controller').then(file => file.ModalController)),
  toast: lazyOnce(() => import('@ionic/angular/toast-controller').then(file => file.ToastController)),
  loading: lazyOnce(() => import('@ionic/angular/loading-controller').then(file => file.LoadingController)),
};

/** Has them at hand before the connection may be gone. */
export const loadControls = () => Promise.all([startControls(), ...Object.values(controls).map(load => load())]);

/** Declares a popup; its component is loaded when it first opens. */
export const popup = <C>(id: string, load: Popup<C>['load'], options: PopupOptions = {}): Popup<C> => ({
  id,
  load: async () => (await Promise.all([load(), startControls(), controls.modal()]))[0],
  options,
});

/** For the popup that is sure to come next: its code arrives while the customer or the server is still busy. */
export const preloadPopup = ({ load }: Pick<Popup<unknown>, 'load'>) => void load().catch(() => undefined);

/** The popup as the component in it sees it. */
export interface OpenPopup<Result> {
  close(result?: Result): void;
  /** Has it stay, also for Back and Escape, while something is under way that must not be left. */
  lock(locked: boolean): void;
  readonly held: Signal<boolean>;
}

export const OPEN_POPUP = new InjectionToken<OpenPopup<unknown>>('open popup');

/** The popup around a component, for what opens above it. */
const PARENT_POPUP = new InjectionToken<OverlayEntry>('place');

/** Kept in a public field named `popup`, it also tells the opener the type of the result. */
export const injectPopup = <Result = void>(): OpenPopup<Result> => inject(OPEN_POPUP);

type ResultOf<C> = C extends { popup: OpenPopup<infer Result> } ? Result : void;

type ValueOf<I> = I extends InputSignalWithTransform<infer _, infer Value> ? Value : never;

type InputsOf<C> = {
  [K in keyof C as C[K] extends InputSignalWithTransform<infer _, infer _> ? K : never]?: ValueOf<C[K]>;
};

/** Of one kind only one is open. An alert's kind is its message, unless it names another. */
type AlertSettings = AlertOptions & Pick<PopupOptions, 'persistent' | 'keepOnSignOut' | 'whenIdle'> & { id?: string };
type ToastSettings = ToastOptions & { id?: string };

/** In a field, Enter is as good as the button that goes on, which stands last. */
function pressLast({ key, target }: KeyboardEvent) {
  if (key === 'Enter')
    [...((target as Element).closest('ion-alert')?.querySelectorAll('button') ?? [])].at(-1)?.click();
}

/** The customer can type at once, in the place of what stands there. */
function focusField(alert: Element) {
  // The customer may have been quicker, and be in another field already.
  if (alert.querySelector('input:focus')) return;
  const field = alert.querySelector<HTMLInputElement>('.alert-input');
  field?.focus();
  field?.select();
}

/**
 * All that opens above the page. Every text may be a key of the dictionaries or a finished text. Popups and the loading
 * sign end with the component or service that opened them; alerts and toasts outlive it, unless they come unasked. When
 * the customer leaves, all questions to them close; what merely tells something stays.
 */
export function injectDialogs() {
  const overlays = inject(Overlays);
  const owner = inject(DestroyRef);
  const injector = inject(Injector);
  const parent = inject(PARENT_POPUP, { optional: true }) ?? undefined;
  const translateService = inject(TranslateService);
  const translate = (text = ''): string => translateService.instant(text);

  /** The one that opens controls of a kind. */
  async function controller<T>(load: () => Promise<Type<T>>): Promise<T> {
    const [Controller, { providers }] = await Promise.all([load(), startControls()]);
    return (
      overlays.app.get(Controller, null) ??
      createEnvironmentInjector([providers, Controller], overlays.app).get(Controller)
    );
  }

  /** Takes the place of a question that can't be asked. */
  const unreachableAlert = () => ({
    header: translate('alert'),
    message: translate('errorMessages.problem_reaching_server'),
    buttons: [{ text: 'OK', role: 'cancel' }],
  });

  /** Answers, once closed, with the role of the tapped button and with what was typed. */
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
    /** What a button sets off may take a while. */
    const busyWhile =
      (handler: NonNullable<AlertButton['handler']>): AlertButton['handler'] =>
      async typed => {
        entry.overlay?.setAttribute('aria-busy', 'true');
        try {
          return await handler(typed);
        } finally {
          entry.overlay?.removeAttribute('aria-busy');
        }
      };
    const create = async () => {
      // On a dead line, browsers wait minutes for a response; `plainAlert` needs none.
      const alertController = await withTimeout(() => controller(controls.alert), 10_000).catch(() => null);
      const translated = {
        header: translate(options.header ?? 'alert'),
        message: translate(message),
        buttons: buttons.map(({ handler, ...button }) => ({
          ...button,
          text: translate(button.text),
          handler: handler && busyWhile(handler),
        })),
      };
      if (entry.closed) return undefined;
      if (!alertController)
        return plainAlert(options.inputs ? unreachableAlert() : { ...translated, persistent: entry.persistent });
      const overlay = await alertController.create({
        ...options,
        ...translated,
        inputs: (options.inputs ?? []).map(input => ({
          ...input,
          attributes: { onKeyDown: pressLast, ...input.attributes },
          placeholder: translate(input.placeholder),
          label: translate(input.label),
        })),
      });
      // Ionic 9: the alert takes the focus itself first.
      overlay.addEventListener('didPresent', () => setTimeout(() => focusField(overlay)));
      return overlay;
    };
    const detail = await overlays.show(entry, create, whenIdle && owner);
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
   * Three seconds in the middle of the screen, unless there is something to fill in; the next one of its kind takes its
   * place. What is said of a popup or of an alert's field goes with it.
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
      const toastController = await controller(controls.toast).catch(() => void alert(message));
      if (!toastController || entry.closed) return undefined;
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

  /** Covers the screen until the answered function is called, half a minute at most. */
  function loading(message = 'loading-please-wait') {
    const entry: OverlayEntry = { id: Symbol(message), persistent: true, keepOnSignOut: true };
    const create = async () => {
      const loadingController = await controller(controls.loading).catch(() => undefined);
      if (!loadingController || entry.closed) return undefined;
      return loadingController.create({ message: translate(message), duration: 30_000 });
    };
    void overlays.show(entry, create, owner);
    return () => overlays.end(entry);
  }

  /**
   * Why the server refused, as a key or a finished text. Its codes are nothing to read, unless a store has put words of
   * its own in their place. Some operations have a section of the dictionaries for their reasons.
   */
  function errorText({ comment_id: id, comments }: ApiResult, section = 'errorMessages'): string {
    const keys = [`${section}.${id}`, `errorMessages.${id}`, `${id}`];
    const key = id && keys.find(key => translateService.hasTranslationKey(key));
    const text = id && /[Α-Ωα-ω]/.test(id) ? id : comments;
    return key || text || 'errorMessages.general_error';
  }

  const alertError = (result: ApiResult, section?: string) => alert(errorText(result, section));
  const alertUnreachable = () => alert('errorMessages.problem_reaching_server');

  /**
   * A piece of the app that the customer has asked for did not come. With a connection only a restart surely helps: a
   * newer app may have taken the place of this one, and Firefox never asks again for a script that has failed once.
   */
  async function alertLoadFailure(restart = () => location.reload()) {
    const replaced = await isReplaced();
    if (replaced === undefined) return void alertUnreachable();
    const message = replaced ? 'newer-app' : 'something-went-wrong-check-your-internet-connection';
    if (await confirm(`errorMessages.${message}`, { id: 'restart-app', yes: 'restart-app', keepOnSignOut: true }))
      restart();
  }

  /** What a tap needs before it can go on: the customer sees that it comes, or hears that it didn't. */
  const loadWithSpinner = <T>(promise: Promise<T>) =>
    overlays.withLoadingIndicator(promise).catch(() => void alertLoadFailure());

  /** Answers with what the popup was closed with; with null when it did not open, as while another of its kind is. */
  async function open<C>({ id, load, options }: Popup<C>, inputs: InputsOf<C> = {}, changes: PopupOptions = {}) {
    const {
      shape = 'card',
      size,
      dim,
      cssClass,
      persistent,
      keepOnSignOut,
      whenIdle,
      ...rest
    } = { ...options, ...changes };
    const entry: OverlayEntry = { id, persistent, keepOnSignOut, whenIdle, parent };
    const isLocked = signal(false);
    const handle: OpenPopup<unknown> = {
      close: result => overlays.end(entry, result),
      lock: locked => {
        isLocked.set(locked);
        entry.persistent = locked || persistent;
      },
      held: isLocked.asReadonly(),
    };
    const providers = [
      { provide: OPEN_POPUP, useValue: handle },
      { provide: PARENT_POPUP, useValue: entry },
    ];
    const create = async () => {
      const component = await load().catch(() => void alertLoadFailure());
      if (!component) return undefined;
      const modalController = await controller(controls.modal);
      if (entry.closed) return undefined;
      const modal = await modalController.create({
        component,
        componentProps: inputs,
        cssClass: ['popup', `popup-${shape}`, id, ...(cssClass?.split(' ') ?? [])],
        backdropDismiss: false,
        // What a sheet can't show at the stop where it stands is reached by scrolling.
        expandToScroll: false,
        injector: Injector.create({ providers, parent: injector }),
        ...rest,
      });
      const sizes = { width: size && `${size[0] / 16}rem`, height: size && `${size[1] / 16}rem`, dim: dim?.toString() };
      for (const [name, value] of Object.entries(sizes)) modal.style.setProperty(`--popup-${name}`, value ?? null);
      return modal;
    };
    const detail = await overlays.show(entry, create, owner);
    return detail ? (detail.data as ResultOf<C> | undefined) : null;
  }

  /** Closes the popup, alert or toast of this kind, also while it is still opening. */
  const close = (id: string) => overlays.close(id);

  /** Answers once nothing lies above the page or popup that asks, unless it has gone by then. */
  const whenNothingOpen = () => overlays.whenNothingOpen(owner, parent);

  /** What comes by itself waits until this is settled: something that the customer has asked for is about to open. */
  const holdBackUntil = (promise: Promise<unknown>) => void overlays.holdBackUntil(promise);

  /** Nothing lies above the page or popup that asks, nor is about to. A toast doesn't count. */
  const isNothingOpen = () => overlays.isNothingOpen(parent);

  return {
    alert,
    confirm,
    toast,
    loading,
    errorText,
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
