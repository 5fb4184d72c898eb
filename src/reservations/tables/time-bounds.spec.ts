import { format } from 'date-fns';
import { readDay } from '../../ui/dates/dates';
import { type Bounds, endBounds, proposedEnd, proposedStart, spansDays, startBounds } from './time-bounds';

const today = '03-03-2026';
const at = (hour: string, day = today) => readDay(day, hour, 'Europe/Athens')!;
const slot = (start: string, end: string) => ({ start: +at(start), end: +at(end) });
const clock = ({ min, max }: Bounds) => `${format(min, 'HH:mm')}-${format(max, 'HH:mm')}`;

describe.each(['Europe/Athens', 'Asia/Tokyo', 'America/New_York'])('on a device in %s', device => {
  beforeEach(() => void vi.stubEnv('TZ', device));
  afterEach(() => void vi.unstubAllEnvs());

  describe('when somebody may come', () => {
    it.each([
      ['within the hour that has just begun', '10:07', today, undefined, '10:00-23:59'],
      ['from the next hour', '10:20', today, undefined, '11:00-23:59'],
      ['from the next hour also at a quarter to', '10:44', today, undefined, '11:00-23:59'],
      ['from the hour after the next', '10:50', today, undefined, '12:00-23:59'],
      ['all day when the clocks change', '10:50', '29-03-2026', undefined, '00:00-23:59'],
      ['all day on another day', '10:50', '04-03-2026', undefined, '00:00-23:59'],
      ['not before a slot begins', '10:07', today, slot('12:30', '23:00'), '12:30-22:45'],
      [
        'until a quarter before midnight',
        '10:07',
        today,
        { start: +at('20:00'), end: +at('23:59') + 59_999 },
        '20:00-23:45',
      ],
    ])('is %s', (_, now, day, within, expected) => {
      expect(clock(startBounds(at('00:00', day), at(now), within))).toBe(expected);
    });

    it('begins with the next full hour, where that is free', () => {
      const bounds = { min: at('12:30'), max: at('22:45') };
      expect(proposedStart(at('00:00'), at('15:20'), bounds)).toEqual(at('16:00'));
      expect(proposedStart(at('00:00'), at('10:07'), bounds)).toEqual(at('12:30'));
      expect(proposedStart(at('00:00'), at('10:07'), bounds, at('20:15'))).toEqual(at('20:15'));
    });
  });

  describe('until when somebody may stay', () => {
    it.each([
      ['five hours', '10:00', undefined, '10:15-15:00', false],
      ['past midnight', '21:00', undefined, '21:15-02:00', true],
      ['until a slot ends', '21:00', slot('12:00', '23:00'), '21:15-23:00', false],
      [
        'until the very end of a day',
        '22:00',
        { start: +at('20:00'), end: +at('23:59') + 59_999 },
        '22:15-00:00',
        true,
      ],
    ])('is %s', (_, start, within, expected, twoDays) => {
      const bounds = endBounds(at(start), within);
      expect([clock(bounds), spansDays(bounds)]).toEqual([expected, twoDays]);
    });

    it('begins with two hours, or with all that there is', () => {
      expect(proposedEnd(at('10:00'), endBounds(at('10:00')))).toEqual(at('12:00'));
      expect(proposedEnd(at('22:00'), endBounds(at('22:00'), slot('12:00', '23:00')))).toEqual(at('23:00'));
    });
  });
});
