import { format } from 'date-fns';
import { parseDay } from '../../ui/dates/dates';
import { type Bounds, endBounds, proposedEnd, proposedStart, spansDays, startBounds } from './time-bounds';

const today = '03-03-2026';
const at = (hour: string, day = today) => parseDay(day, hour, 'Europe/Athens')!;
const slot = (start: string, end: string) => ({ start: +at(start), end: +at(end) });
const toText = ({ min, max }: Bounds) => `${format(min, 'HH:mm')}-${format(max, 'HH:mm')}`;

describe.each(['Europe/Athens', 'Asia/Tokyo', 'America/New_York'])('on a device in %s', device => {
  beforeEach(() => void vi.stubEnv('TZ', device));

  describe('arrival', () => {
    it.each([
      ['from the current hour if it has just begun', '10:07', today, undefined, '10:00-23:59'],
      [
        'from the next full hour if the current one began more than 15 minutes ago',
        '10:20',
        today,
        undefined,
        '11:00-23:59',
      ],
      ['from the next full hour if it begins in more than 15 minutes', '10:44', today, undefined, '11:00-23:59'],
      ['one hour later if the next full hour begins within 15 minutes', '10:50', today, undefined, '12:00-23:59'],
      ['all day on a day with a clock change', '10:50', '29-03-2026', undefined, '00:00-23:59'],
      ['all day on another day', '10:50', '04-03-2026', undefined, '00:00-23:59'],
      ['within a slot', '10:07', today, slot('12:30', '23:00'), '12:30-22:45'],
      [
        'until 15 minutes before a slot ends at midnight',
        '10:07',
        today,
        { start: +at('20:00'), end: +at('23:59') + 59_999 },
        '20:00-23:45',
      ],
    ])('limits the arrival times that guests can choose: %s', (_, now, day, givenSlot, expected) => {
      expect(toText(startBounds(at('00:00', day), at(now), givenSlot))).toBe(expected);
    });

    it.each([
      ['the next full hour', '15:20', undefined, '16:00'],
      ['the earliest possible time if the next full hour is too early', '10:07', undefined, '12:30'],
      ['the previous choice', '10:07', '20:15', '20:15'],
    ])('proposes an arrival time: %s', (_, now, chosen, expected) => {
      const bounds = { min: at('12:30'), max: at('22:45') };
      expect(proposedStart(at('00:00'), at(now), bounds, chosen ? at(chosen) : undefined)).toEqual(at(expected));
    });
  });

  describe('departure', () => {
    it.each([
      ['up to five hours after arrival', '10:00', undefined, '10:15-15:00', false],
      ['after midnight', '21:00', undefined, '21:15-02:00', true],
      ['until the slot ends', '21:00', slot('12:00', '23:00'), '21:15-23:00', false],
      [
        'until midnight if the slot ends there',
        '22:00',
        { start: +at('20:00'), end: +at('23:59') + 59_999 },
        '22:15-00:00',
        true,
      ],
    ])('limits the departure times that guests can choose: %s', (_, start, givenSlot, expected, twoDays) => {
      const bounds = endBounds(at(start), givenSlot);
      expect([toText(bounds), spansDays(bounds)]).toEqual([expected, twoDays]);
    });

    it('proposes a visit of two hours, or less if the slot ends earlier', () => {
      expect(proposedEnd(at('10:00'), endBounds(at('10:00')))).toEqual(at('12:00'));
      expect(proposedEnd(at('22:00'), endBounds(at('22:00'), slot('12:00', '23:00')))).toEqual(at('23:00'));
    });
  });
});
