import { nil, clearableFlag, slice } from './slice';

interface Line {
  id: string;
  name?: string;
  count?: number;
}

const shop = slice({ lines: nil<Line[]>(), hints: [] as Line[], open: clearableFlag(), owner: nil<string>() });
const Close = shop.clear('[TEST] Close', 'open');
const AddUpdateLine = shop.upsert('[TEST] Add Update Line', 'lines', 'id');
const RemoveLine = shop.remove('[TEST] Remove Line', 'lines', 'id');
const RemoveHint = shop.remove('[TEST] Remove Hint', 'hints', 'id');

const visits = slice({ visits: 0 });
const SetVisits = visits.set('[TEST] Set Visits', 'visits');
shop.resetOn(SetVisits, 'lines', 'open');

const initial = shop.reducer(undefined, { type: 'start' });
const pie = { id: 'pie', name: 'Pie', count: 1 };
const soup = { id: 'soup', name: 'Soup' };

it.each([
  ['clears a flag to null, not to its initial value', { open: true }, new Close(), { open: null }],
  ['creates the list for the first item', {}, new AddUpdateLine(pie), { lines: [pie] }],
  ['appends a new item', { lines: [pie] }, new AddUpdateLine(soup), { lines: [pie, soup] }],
  [
    'updates an item in place and keeps its other fields',
    { lines: [pie, soup] },
    new AddUpdateLine({ id: 'pie', count: 2 }),
    { lines: [{ ...pie, count: 2 }, soup] },
  ],
  ['removes only the first match', { lines: [pie, soup, pie] }, new RemoveLine('pie'), { lines: [soup, pie] }],
  ['sets an emptied list to null if it was null initially', { lines: [pie] }, new RemoveLine('pie'), { lines: null }],
  ['sets an emptied list to [] if it was [] initially', { hints: [pie] }, new RemoveHint('pie'), { hints: [] }],
  [
    'of another slice resets the given fields',
    { lines: [pie], open: true, owner: 'Anna' },
    new SetVisits(2),
    { owner: 'Anna' },
  ],
])('returns a new state, without changing the old one, if an action %s', (_, before, action, after) => {
  const state = { ...initial, ...before };
  const copy = structuredClone(state);
  expect(shop.reducer(state, action)).toEqual({ ...initial, ...after });
  expect(state).toEqual(copy);
});

it('returns the same state object if an action changes nothing', () => {
  expect(shop.reducer(initial, { type: '[TEST] Unknown' })).toBe(initial);
  expect(shop.reducer(initial, new RemoveLine('pie'))).toBe(initial);
});

it('refuses to register an action type that is already registered', () => {
  expect(() => shop.set('[TEST] Set Visits', 'owner')).toThrow('[TEST] Set Visits');
});

it('logs the error and keeps the state if a payload makes a reducer throw', () => {
  const report = vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const filled = { ...initial, lines: [pie] };
  expect(shop.reducer(filled, new AddUpdateLine(null as never))).toBe(filled);
  expect(report).toHaveBeenCalledOnce();
});
