import { sortByDistance, metresBetween, roadKilometres } from './distance';

it.each([
  [0, 0.01],
  [2, 0.01],
  [1000, 1.55],
  [15_000, 23.25],
  [15_001, 18.75],
  [60_000, 93],
  [60_001, 111],
])('estimates the distance by road for %i m in a straight line: %d km', (metres, kilometres) => {
  expect(roadKilometres(metres)).toBe(kilometres);
});

it('measures the distance along the surface of the earth', () => {
  expect(metresBetween({ lat: 37.97, lng: 23.72 }, { lat: 40.64, lng: 22.94 })).toBeCloseTo(304_400, -3);
});

it('sorts places by distance only if all distances are known', () => {
  const [far, near, unknown] = [{ estimatedDistanceFromClientGps: 10 }, { estimatedDistanceFromClientGps: 9 }, {}];
  expect(sortByDistance([far, near])).toEqual([near, far]);
  expect(sortByDistance([far, near, unknown])).toEqual([far, near, unknown]);
});
