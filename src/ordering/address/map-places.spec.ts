import { clustersOf, mapPlacesOf } from './map-places';

const [harbour, hill] = [
  { store_id: 'harbour', store_name_panel: 'Harbour', mapCenterStoreLat: '37.95', mapCenterStoreLng: 23.7 },
  { store_id: 'hill', mapCenterStoreLat: 37.955, mapCenterStoreLng: 23.705 },
];
const gate = { timestamp: 1, fixed_address_id: 'gate', address: { userLat: 37.99, userLng: '23.75' } };

it('shows a meeting point only once on the map, even if several stores deliver there', () => {
  const stores = [harbour, hill].map(store => ({ ...store, deliveryAreas: [gate] }));
  expect(mapPlacesOf(stores, true, 'en').map(({ id }) => id)).toEqual(['harbour', 'hill', 'gate']);
  expect(mapPlacesOf(stores, false, 'en')).toHaveLength(2);
});

it('shows no stores without coordinates on the map', () => {
  expect(mapPlacesOf([harbour, { store_id: 'nowhere' }], false, 'en').map(({ id }) => id)).toEqual(['harbour']);
});

it.each([
  [10, ['harbour hill']],
  [14, ['harbour', 'hill']],
])('at zoom %i of the map, groups the stores into the clusters %j', (zoom, ids) => {
  expect(clustersOf(mapPlacesOf([harbour, hill], false, 'en'), zoom).map(({ id }) => id)).toEqual(ids);
});
