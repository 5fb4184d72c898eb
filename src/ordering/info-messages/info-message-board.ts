import { DestroyRef, computed, inject } from '@angular/core';
import { isEqual } from 'es-toolkit';
import { filter } from 'rxjs';
import { LocalStorage } from '../../core/data/local-storage';
import type { InfoMessage } from '../../core/records/group';
import {
  SetCatalogInfoMessagesDisplayed,
  SetCheckStoreInfo,
  SetHomepageInfoMessagesDisplayed,
} from '../../core/store/app';
import type { AppState } from '../../core/store/root';
import { selectIsRegular, selectPlatform, selectVisitor } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { injectClock } from '../../ui/dates/clock';
import { injectDialogs } from '../../ui/dialogs';
import { infoMessagePopup } from '../popups';
import { StoreOnlineCheck } from '../stores/store-online-check';
import { type MessageVisitor, messagesForVisitor, activeMessages } from './info-messages';

/**
 * Settings of each page. `opensGroupMessages` is true if messages of the group open as popups, too. `openedField` names
 * the field of the state that becomes true once the popups have opened. They don't open again until the app restarts.
 */
const pageSettings = {
  home: {
    opensGroupMessages: true,
    openedField: 'homePageInfoMessagesDisplayed',
    SetOpened: SetHomepageInfoMessagesDisplayed,
  },
  catalog: {
    opensGroupMessages: false,
    openedField: 'catalogPageInfoMessagesDisplayed',
    SetOpened: SetCatalogInfoMessagesDisplayed,
  },
} as const;

const oneHour = 60 * 60 * 1000;

/** Messages of the group and the current store on one page. Opens those of type "modal" as popups. */
export class InfoMessageBoard {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly onlineCheck = inject(StoreOnlineCheck);
  private readonly destroyRef = inject(DestroyRef);

  private readonly visitor = injectMessageVisitor();
  private readonly now = injectClock();
  readonly storeMessages = computed(() => this.visibleMessages(this.state.currentStore()?.quenvo_info_messages), {
    equal: isEqual,
  });
  readonly groupMessages = computed(() => this.visibleMessages(this.state.group()?.quenvo_info_messages), {
    equal: isEqual,
  });
  /** Messages to open as popups, those of the group before those of the store. */
  private readonly popupMessages = computed(() => [
    ...(pageSettings[this.page].opensGroupMessages ? this.groupMessages().modal : []),
    ...this.storeMessages().modal,
  ]);

  constructor(private readonly page: keyof typeof pageSettings) {
    // Debounced, because signing in, loading the orders and choosing a store follow each other quickly. The popups
    // should open only once.
    this.state
      .watch(popupTrigger, { debounce: 500 })
      .pipe(filter(Boolean))
      .subscribe(() => void this.openPopups());
    // When the customer returns to the app, `StoreOnlineCheck` checks the store again. It may have closed meanwhile.
    this.state
      .each(SetCheckStoreInfo)
      .pipe(filter(() => this.allowsClosedNotice()))
      .subscribe(() => this.onlineCheck.showClosedNotice({ minPause: oneHour }));
  }

  private async openPopups() {
    void this.openMessages();
    if (!this.allowsClosedNotice()) return;
    await this.onlineCheck.check();
    if (!this.destroyRef.destroyed) this.onlineCheck.showClosedNotice();
  }

  private allowsClosedNotice() {
    return !this.state.isBookingApp() && !this.popupMessages().some(message => message.dont_show_other_messages);
  }

  /** Opens the messages one after the other. */
  private async openMessages() {
    const { openedField, SetOpened } = pageSettings[this.page];
    const platformFlag = this.state.now(selectPlatform) === 'browser' ? 'only_browser' : 'only_app';
    const messagesForPlatform = this.popupMessages().filter(
      message => message[platformFlag] || !(message.only_browser || message.only_app),
    );
    if (this.state.now(state => state.groupApp[openedField])) return;
    const size: [number, number] = this.page === 'home' && innerWidth > 420 ? [400, 600] : [340, 550];
    for (const infoMessage of messagesForPlatform) {
      // False if the message has ended or the customer has changed the store meanwhile.
      const isStillShown = () => this.popupMessages().some(({ id }) => id === infoMessage.id);
      if (!isStillShown()) continue;
      if ((await this.dialogs.open(infoMessagePopup, { infoMessage }, { size, whenIdle: isStillShown })) === null)
        return;
      this.state.dispatch(new SetOpened(true));
    }
  }

  private visibleMessages(messages?: InfoMessage[] | null) {
    const store = this.state.currentStore();
    const shownMessages = store
      ? messagesForVisitor(activeMessages(messages, this.page, store, this.now()), this.visitor())
      : [];
    const ofType = (viewType: 'alert' | 'inline' | 'modal') =>
      shownMessages.filter(({ view_type }) => view_type?.includes(viewType));
    return { alert: ofType('alert'), inline: ofType('inline'), modal: ofType('modal') };
  }
}

const messageVisitorOf = (state: AppState) => ({
  isGuest: selectVisitor(state) === 'guest',
  isRegular: selectIsRegular(state),
});

/** Returns a function that returns the current visitor, with the messages that were closed on this device. */
export function injectMessageVisitor(): () => MessageVisitor {
  const localStorage = inject(LocalStorage);
  const visitor = injectState().select(messageVisitorOf);
  return () => ({ ...visitor(), closedMessages: localStorage.read('infoMessagesClosingArray') ?? [] });
}

/**
 * Returns a value that changes when the popups have to open. Falsy until the visitor, the group and the stores are
 * known.
 */
const popupTrigger = (state: AppState) => {
  const { auth, groupApp, currentStore, stores } = state;
  const visitor = selectVisitor(state);
  const isVisitorKnown = visitor === 'customer' ? auth.customerOrders : visitor !== 'unknown';
  return (
    isVisitorKnown &&
    groupApp.groupApp &&
    stores.stores && { ...messageVisitorOf(state), store_id: currentStore.currentStoreId }
  );
};
