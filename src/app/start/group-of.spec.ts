import { useSettings } from '../../core/settings';
import { groupOfApp, groupOfHost } from './group-of';

beforeEach(() =>
  useSettings({ localGroup: 'pondic', previewDomain: 'preview.example', clientBuilds: { 'Eu.Garvin.shop': 'garvin' } }),
);

it.each([
  ['localhost', 'pondic', true],
  ['192.168.1.20', 'pondic', true],
  ['[::1]', 'pondic', true],
  ['zelmira.preview.example', 'zelmira', true],
  ['localhost.preview.example', 'pondic', true],
  ['order-eu.shop.net', 'ordershopnet', false],
  ['order.shop.net.gr', 'ordershopnet', false],
  ['shop.net', 'shopnet', false],
  ['360pizza.gr', '360pizzagr', false],
  ['4.seasons.gr', '4seasonsgr', false],
])('returns the group to which the host name %s belongs', (host, group, isDevelopment) => {
  expect(groupOfHost(host)).toEqual({ group, isDevelopment });
});

it.each([
  ['eu.velmora.pondic', 'pondic'],
  ['Eu.Garvin.shop', 'garvin'],
  ['gr.zelmira.app', 'zelmira'],
])('returns the group to which the phone app %s belongs', (id, group) => {
  expect(groupOfApp(id)).toBe(group);
});
