import type { HomeImage } from '../core/records/group';
import { useSettings } from '../core/settings';
import { slideUrls } from './slides';

it('picks the background pictures that suit the screen', () => {
  const images: HomeImage[] = [
    { fileName: 'harbour.jpg' },
    { fileName: 'grill.png', settings: { '9x16': { tinified: true, browser: true } } },
    { fileName: 'phone.png', settings: { '9x16': { tinified: true, mobile: true } } },
    { fileName: 'raw.png', settings: { '9x16': { browser: true, mobile: true } } },
    { fileName: 'wide.png', settings: { '16x9': { tinified: true, browser: true, mobile: true } } },
  ];
  useSettings({ rootDir: 'https://images.example/' });
  const options = { ratio: '9x16', webp: false, browser: true } as const;
  const names = (change: object) =>
    slideUrls('pies', images, { ...options, ...change }).map(address => address.split('/pies/home/')[1]);

  expect(slideUrls('pies', images, options)[0]).toBe('https://images.example/pies/home/harbour.jpg');
  expect(names({})).toEqual(['harbour.jpg', '9x16/grill.png']);
  expect(names({ browser: false })).toEqual(['harbour.jpg', '9x16/phone.png']);
  expect(names({ ratio: '1x1' })).toEqual(['harbour.jpg']);
  expect(names({ webp: true })).toEqual(['harbour.webp', '9x16/grill.webp']);
});
