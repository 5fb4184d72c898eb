import type { GroupApp, InfoMessage, InfoMessagePage } from '../../core/records/group';
import type { Store } from '../../core/records/store';
import { timeZoneOf } from '../../core/time-zone';
import { isOpen } from '../../ui/dates/week-schedule';

/** The notices that a page has to show now, the group's before the store's. */
export const messagesOn = (page: InfoMessagePage, group: GroupApp | null, store?: Store) =>
  [group, store].flatMap(source => inForce(source?.quenvo_info_messages, page, store));

/** The hours of a message are those of the store's clock. */
export function inForce(
  messages: InfoMessage[] | null | undefined,
  page: InfoMessagePage,
  store?: Store,
  now = Date.now(),
) {
  const inPeriod = ({ activePeriod, activeDateFrom, activeDateTo }: InfoMessage) => {
    if (activePeriod !== 'discrete') return activePeriod === 'permanent';
    return !!activeDateFrom && !!activeDateTo && Number(activeDateFrom) < now && now < Number(activeDateTo);
  };
  return (messages ?? []).filter(
    message =>
      message.active &&
      message.page?.includes(page) &&
      inPeriod(message) &&
      isOpen(message.schedule, timeZoneOf(store), now),
  );
}

/** Whom the messages are for, and what this device has closed. */
export interface Reader {
  guest: boolean;
  /** Has had an order before. */
  regular: boolean;
  closed: { id: string; closing_timestamp: string }[];
}

/** A message that was closed stays away until the next day at about the same time. */
const hiddenTime = 23 * 60 * 60 * 1000;

export const forReader = (messages: InfoMessage[], { guest, regular, closed }: Reader, now = Date.now()) =>
  messages.filter(({ id, showOnlyToGuests, showOnlyNewCustomers, doNotHideOnClose }) => {
    if ((showOnlyToGuests && !guest) || (showOnlyNewCustomers && regular)) return false;
    return (
      doNotHideOnClose || !closed.some(entry => entry.id === id && now - Number(entry.closing_timestamp) < hiddenTime)
    );
  });
