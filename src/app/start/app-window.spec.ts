import { imageRatio } from './app-window';

it.each([
  [0.68, '9x16'],
  [0.69, '1x1'],
  [1.25, '1x1'],
  [1.26, '16x9'],
])('for a window with the width-to-height ratio %s, selects pictures in the format %s', (ratio, shape) => {
  expect(imageRatio(ratio)).toBe(shape);
});
