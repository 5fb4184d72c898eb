import type { Page } from '@playwright/test';
import { expect, test } from './fixture';
import { test as onPhone } from './phone';

const areasOperation = 'quenvo-check-marker';
const marker = (page: Page, name: string | RegExp) =>
  page.locator('app-map').getByRole('button', { name, exact: true });
const positionMarker = (page: Page) => page.locator('app-map img[src*="info"]');
const areaCards = (page: Page) => page.locator('app-area-cards button');
const zoom = async (page: Page, direction: 'in' | 'out', times = 1) => {
  for (let i = 0; i < times; i++) await page.getByRole('button', { name: `Zoom ${direction}` }).click();
};

async function dragPositionMarker(page: Page, [dx, dy]: [number, number]) {
  // `hover` waits until nothing covers the marker.
  await positionMarker(page).hover();
  const { x, y, width, height } = (await positionMarker(page).boundingBox())!;
  await page.mouse.down();
  await page.mouse.move(x + width / 2 + dx, y + height / 2 + dy, { steps: 4 });
  await page.mouse.up();
}

test('shows the stores that deliver to the position of the marker', async ({ page, demo }) => {
  await page.goto('/#/deliveryAreas');
  await marker(page, 'Grill & Pizza, Koukaki').click();
  await expect(page.getByText('12 Elias Street, Koukaki')).toBeVisible();
  await expect(areaCards(page)).toHaveCount(1);
  expect(demo.requestsFor(areasOperation).at(-1)!.body).toMatchObject({ lat: 37.96, lng: 23.7245 });

  // After a failed request, the marker can be moved again.
  demo.nextRequest(areasOperation, { fail: 500, times: 2 });
  await dragPositionMarker(page, [40, -40]);
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(areaCards(page)).toHaveCount(0);
  await dragPositionMarker(page, [-40, 0]);
  await expect(areaCards(page)).toHaveCount(1);
  await areaCards(page).click();
  await page.locator('app-delivery-areas-info-modal').getByRole('button', { name: 'Close' }).click();

  // When the map is zoomed out far, the marker is hidden, since its exact position can't be seen.
  await zoom(page, 'out', 2);
  await expect(positionMarker(page)).toBeHidden();
  await expect(areaCards(page)).toHaveCount(0);
  const requestsBefore = demo.requestsFor(areasOperation).length;
  await zoom(page, 'in');
  await expect(areaCards(page)).toHaveCount(1);
  expect(demo.requestsFor(areasOperation)).toHaveLength(requestsBefore + 1);
});

test('zooms in when "Move the pin" is tapped on a map that is zoomed out too far', async ({ page }) => {
  await page.goto('/#/deliveryAreas');
  await zoom(page, 'out', 4);
  await page.getByRole('button', { name: 'Move the pin' }).click();
  await expect(positionMarker(page)).toBeVisible();
  await expect(areaCards(page).first()).toBeVisible();
});

test('shows the stores that deliver to a coloured area when the customer taps the area', async ({ page, demo }) => {
  await page.goto('/#/deliveryAreas');
  await expect(marker(page, 'Grill & Pizza, Koukaki')).toBeVisible();
  const { x, y, width, height } = (await page.locator('app-map').boundingBox())!;
  for (const [dx, dy] of [
    [-45, -120],
    [85, 95],
  ]) {
    const requestsBefore = demo.requestsFor(areasOperation).length;
    await page.mouse.click(x + width / 2 + dx, y + height / 2 + dy);
    await expect.poll(() => demo.requestsFor(areasOperation)).toHaveLength(requestsBefore + 1);
    await expect(areaCards(page).first()).toBeVisible();
  }
});

test('ignores a late response for the previously selected position', async ({ page, demo }) => {
  demo.setGroup('talvero');
  await page.goto('/#/deliveryAreas');
  // Clicks the store to zoom in, because the store and its meeting points share one marker until then.
  await marker(page, /, /).click();
  const releaseResponse = demo.nextRequest(areasOperation, { delay: Infinity });
  await marker(page, 'Meeting point').first().click();
  await expect.poll(() => demo.requestsFor(areasOperation).length).toBe(1);
  await marker(page, 'Meeting point').last().click();
  await expect(areaCards(page)).toContainText('Περίπτερο του πάρκου');
  const lateResponse = page.waitForResponse(`**/${areasOperation}`);
  releaseResponse();
  await lateResponse;
  await expect(areaCards(page)).toContainText('Περίπτερο του πάρκου');
  await expect(page.locator('app-map img[src*="red"]')).toHaveCount(1);
});

onPhone('shows on a phone which stores deliver to the position at the centre of the map', async ({ page, demo }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await page.goto('/#/deliveryAreas');
  await expect(page.getByText('Move the map to see information about delivery areas')).toBeVisible();
  await expect(areaCards(page).first()).toBeVisible();
  await page.getByRole('button', { name: 'FIND LOCATION' }).click();
  await expect.poll(() => demo.requestsFor(areasOperation).at(-1)!.body).toMatchObject({ lat: 37.9755, lng: 23.7348 });
});
