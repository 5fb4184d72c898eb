import type { GroupApp, InfoMessage, InfoMessagePage } from '../../core/records/group';
import type { Store } from '../../core/records/store';
import { timeZoneOf } from '../../core/time-zone';
import { isOpen } from '../../ui/dates/week-schedule';

/** Returns the active messages for a page, the group's before the store's. */
export const messagesForPage = (page: InfoMessagePage, group: GroupApp | null, store: Store | undefined, now: number) =>
  [group, store].flatMap(source => activeMessages(source?.quenvo_info_messages, page, store, now));

/** Returns the messages that are active on a page now. Their schedules use the store's time zone. */
export function activeMessages(
  messages: InfoMessage[] | null | undefined,
  page: InfoMessagePage,
  store?: Store,
  now = Date.now(),
) {
  const isInPeriod = ({ activePeriod, activeDateFrom, activeDateTo }: InfoMessage) => {
    if (activePeriod !== 'discrete') return activePeriod === 'permanent';
    return !!activeDateFrom && !!activeDateTo && Number(activeDateFrom) < now && now < Number(activeDateTo);
  };
  return (messages ?? []).filter(
    message =>
      message.active &&
      message.page?.includes(page) &&
      isInPeriod(message) &&
      isOpen(message.schedule, timeZoneOf(store), now),
  );
}

/** Properties of the visitor that decide which messages are shown. */
export interface MessageVisitor {
  isGuest: boolean;
  /** True if the customer has completed an order before. */
  isRegular: boolean;
  closedMessages: { id: string; closing_timestamp: string }[];
}

/** Time for which a closed message stays hidden: 23 hours, so that it can return at the same time the next day. */
const hiddenTime = 23 * 60 * 60 * 1000;

export const messagesForVisitor = (
  messages: InfoMessage[],
  { isGuest, isRegular, closedMessages }: MessageVisitor,
  now = Date.now(),
) =>
  messages.filter(({ id, showOnlyToGuests, showOnlyNewCustomers, doNotHideOnClose }) => {
    if ((showOnlyToGuests && !isGuest) || (showOnlyNewCustomers && isRegular)) return false;
    return (
      doNotHideOnClose ||
      !closedMessages.some(closed => closed.id === id && now - Number(closed.closing_timestamp) < hiddenTime)
    );
  });
