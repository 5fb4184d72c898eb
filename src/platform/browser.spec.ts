import { openDirections, openOnMap } from './browser';

it('opens positions and directions on Google Maps if settings.json names no other pages', () => {
  const open = vi.spyOn(window, 'open').mockReturnValue({} as Window);
  const [harbour, school] = [
    { lat: 37.944, lng: 23.644 },
    { lat: 37.968, lng: 23.7445 },
  ];
  openOnMap(harbour);
  openDirections(harbour, school);
  expect(open.mock.calls.map(([url]) => url)).toEqual([
    'https://www.google.com/maps/search/?api=1&query=37.944,23.644',
    'https://www.google.com/maps/dir/37.944,23.644/37.968,23.7445',
  ]);
});
