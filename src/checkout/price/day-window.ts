import { TZDate } from '@date-fns/tz';
import type { CartCustomOption, CartCustomOptionChoice } from '../../core/records/cart';
import type { Timestamp } from '../../core/records/scalars';

/** Seconds after midnight by the clocks of a zone. */
function timeOfDay(time: Timestamp, zone: string): number {
  const clock = new TZDate(Number(time) || Date.parse(`${time}`), zone);
  return (clock.getHours() * 60 + clock.getMinutes()) * 60 + clock.getSeconds();
}

/** Whether a choice can be had at this time of day. Its hours may pass midnight, and both their ends belong to them. */
function isWithinHours(
  { start_timestamp, stop_timestamp }: CartCustomOptionChoice,
  now: number,
  zone: string,
): boolean {
  if (!start_timestamp || !stop_timestamp) return true;
  const [time, start, stop] = [now, start_timestamp, stop_timestamp].map(timestamp => timeOfDay(timestamp, zone));
  return start <= stop ? start <= time && time <= stop : start <= time || time <= stop;
}

/** Another choice may lift the hours of this one. */
const ignoresHours = (
  { ignoreShowPeriodWhenOptionObject: exception }: CartCustomOptionChoice,
  options: CartCustomOption[],
) =>
  !!options
    .find(({ timestamp }) => timestamp === exception?.option_timestamp)
    ?.choices?.some(
      ({ timestamp, selected }) => selected && exception?.choices.some(choice => choice.timestamp === timestamp),
    );

const supportsHours = ({ type, qtyEnabled }: CartCustomOption) => type !== 'text' && !qtyEnabled;

/** The options as they can be had now: what is out of its hours is marked and no longer chosen. */
export const optionsAt = (options: CartCustomOption[], now: number, zone: string): CartCustomOption[] =>
  options.map(option => ({
    ...option,
    choices: option.choices?.map(choice => {
      if (!supportsHours(option) || !choice.enableShowPeriod) return choice;
      if (ignoresHours(choice, options) || isWithinHours(choice, now, zone)) return { ...choice, outOfPeriod: false };
      return { ...choice, outOfPeriod: true, selected: false };
    }),
  }));
