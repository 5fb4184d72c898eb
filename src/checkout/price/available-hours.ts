import { TZDate } from '@date-fns/tz';
import type { CartCustomOption, CartCustomOptionChoice } from '../../core/records/cart';
import type { Timestamp } from '../../core/records/scalars';

/** Returns the seconds since midnight in a time zone. */
function timeOfDay(time: Timestamp, zone: string): number {
  const date = new TZDate(Number(time) || Date.parse(`${time}`), zone);
  return (date.getHours() * 60 + date.getMinutes()) * 60 + date.getSeconds();
}

/** Returns whether a choice is available at this time of day. Its hours may pass midnight, and include both limits. */
function isWithinHours(
  { start_timestamp, stop_timestamp }: CartCustomOptionChoice,
  now: number,
  zone: string,
): boolean {
  if (!start_timestamp || !stop_timestamp) return true;
  const [time, start, stop] = [now, start_timestamp, stop_timestamp].map(timestamp => timeOfDay(timestamp, zone));
  return start <= stop ? start <= time && time <= stop : start <= time || time <= stop;
}

/**
 * Returns whether a choice is available outside its hours. This is the case if the customer has selected one of the
 * choices in `ignoreShowPeriodWhenOptionObject`.
 */
const ignoresHours = (
  { ignoreShowPeriodWhenOptionObject: exception }: CartCustomOptionChoice,
  options: CartCustomOption[],
) =>
  !!options
    .find(({ timestamp }) => timestamp === exception?.option_timestamp)
    ?.choices?.some(
      ({ timestamp, selected }) => selected && exception?.choices?.some(choice => choice.timestamp === timestamp),
    );

const supportsHours = ({ type, qtyEnabled }: CartCustomOption) => type !== 'text' && !qtyEnabled;

/** Marks choices outside their hours with `outOfPeriod` and deselects them. Returns the changed options. */
export const markOutOfPeriod = (options: CartCustomOption[], now: number, zone: string): CartCustomOption[] =>
  options.map(option => ({
    ...option,
    choices: option.choices?.map(choice => {
      if (!supportsHours(option) || !choice.enableShowPeriod) return choice;
      if (ignoresHours(choice, options) || isWithinHours(choice, now, zone)) return { ...choice, outOfPeriod: false };
      return { ...choice, outOfPeriod: true, selected: false };
    }),
  }));
