import type { GroupApp } from '../../core/records/group';
import { useSettings } from '../../core/settings';
import { loadTrackers } from './trackers';

const group = { group: 'pondic', facebookPixel: '42', tikTokPixelId: 'A' } as GroupApp;

it.each([
  ['android', 2],
  ['ios', 0],
])(
  'loads advertising pixels on Android, but not on iOS, where tracking requires permission: %s',
  async (system, scriptCount) => {
    vi.stubGlobal('Capacitor', { isNativePlatform: () => true, getPlatform: () => system });
    useSettings({ facebookPixelUrl: 'https://one.example/pixel.js', tikTokPixelUrl: 'https://two.example/pixel.js' });
    await loadTrackers(group);
    expect(document.scripts).toHaveLength(scriptCount);
  },
);
