import type { Locator, Page } from '@playwright/test';
import { groups } from '../demo/data/groups';
import { expect, test } from './fixture';
import { test as onPhone } from './phone';

const addressCheckOperation = 'quenvo-check-autocomplete-address';

async function selectDelivery(page: Page) {
  await page.getByRole('button', { name: 'NEW ORDER' }).click();
  await page.locator('app-order-now-popup').getByText('Delivery', { exact: true }).click();
}

async function openAddressPopup(page: Page) {
  await page.goto('/');
  await selectDelivery(page);
  const popup = page.locator('app-new-address-modal');
  await expect(popup.getByPlaceholder('Type your address here')).toBeVisible();
  return popup;
}

async function findAddress(page: Page, text: string) {
  const popup = await openAddressPopup(page);
  await popup.getByPlaceholder('Type your address here').fill(text);
  await page.keyboard.press('Enter');
  await expect(popup.getByLabel('Street')).toBeVisible();
  return popup;
}

const selectedAddress = (page: Page) =>
  page.evaluate(() => JSON.parse(localStorage.getItem('deliveryMethodAddress') ?? '{}').selectedAddress ?? null);

const centreOf = async (element: Locator) => {
  const { x, y, width, height } = (await element.boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
};

const pin = (popup: Locator) => popup.locator('app-map img[src*="home"]');

async function drag(page: Page, element: Locator, [dx, dy]: [number, number]) {
  // `hover` waits until nothing covers the element.
  await element.hover();
  const { x, y } = await centreOf(element);
  await page.mouse.move(x, y);
  await page.mouse.down();
  await page.mouse.move(x + dx, y + dy, { steps: 4 });
  await page.mouse.up();
}

for (const viewport of [
  { width: 390, height: 844 },
  { width: 1280, height: 800 },
])
  test(`finds and saves an address by keyboard in a window of ${viewport.width} pixels`, async ({ page }) => {
    await page.setViewportSize(viewport);
    const popup = await openAddressPopup(page);
    await expect(popup.getByPlaceholder('Type your address here')).toBeFocused();
    await page.keyboard.type('mour');
    await expect(page.getByText('Mourias Street')).toBeVisible();
    await page.keyboard.press('ArrowDown');
    await page.keyboard.press('Enter');

    await expect(popup.getByLabel('Street')).toHaveValue('Mourias Street');
    await expect(popup.getByText('Your address is unverified')).toBeVisible();
    await expect(popup.getByRole('button', { name: /Kypseli Market/ })).toHaveCount(1);
    const [pinCentre, mapCentre] = await Promise.all([centreOf(pin(popup)), centreOf(popup.locator('app-map'))]);
    expect(Math.abs(pinCentre.x - mapCentre.x), 'the pin is in the middle').toBeLessThan(2);

    await expect(popup.getByRole('button', { name: 'Save address' })).toBeFocused();
    await page.keyboard.press('Shift+Tab');
    await page.keyboard.press('Shift+Tab');
    await page.keyboard.type('48');
    await page.keyboard.press('Enter');
    await expect(popup.getByText('Your address is unverified')).toBeHidden();
    await expect(popup.getByRole('button', { name: 'Save address' })).toBeEnabled();
    // The focus is in the field. If a slow address check has disabled the field, the focus is on the button instead.
    // Enter saves the address in both cases.
    await expect(popup.locator('form:focus-within')).toBeVisible();
    await page.keyboard.press('Enter');

    await expect(popup).toBeHidden();
    await expect
      .poll(() => selectedAddress(page))
      .toMatchObject({ formatted_address: 'Mourias Street 48, Kypseli 113 61' });
    await page.reload();
    await expect
      .poll(() => selectedAddress(page))
      .toMatchObject({ formatted_address: 'Mourias Street 48, Kypseli 113 61' });
  });

test('finds an address before the map has loaded, and also without a map', async ({ page, demo }) => {
  const release = demo.nextRequest('library.js', { delay: Infinity, fail: 500 });
  const popup = await findAddress(page, 'elias 12');
  release();
  await popup.getByRole('button', { name: 'Refresh' }).click();
  const distanceFromCentre = async () => {
    const [pinCentre, mapCentre] = await Promise.all([centreOf(pin(popup)), centreOf(popup.locator('app-map'))]);
    return Math.abs(pinCentre.x - mapCentre.x);
  };
  await expect.poll(distanceFromCentre, 'the pin is in the middle').toBeLessThan(2);

  await popup.getByRole('button', { name: 'Close' }).click();
  await page.context().route('**/library.js*', route => route.abort());
  await page.reload();
  await findAddress(page, 'elias 12');
  await popup.getByRole('button', { name: 'Save address' }).click();
  await expect.poll(() => selectedAddress(page)).toMatchObject({ formatted_address: /Elias Street 12/ });
});

test('selects the suggestion that was pressed, but none if the mouse button is released outside the list', async ({
  page,
}) => {
  const popup = await openAddressPopup(page);
  const suggestions = popup.getByRole('option');
  const addressField = popup.getByPlaceholder('Type your address here');
  await addressField.pressSequentially('s');
  await suggestions.first().hover();
  await page.mouse.down();
  await popup.getByRole('heading').hover();
  await page.mouse.up();
  await expect(suggestions).toHaveCount(5);
  await addressField.press('Escape');
  await expect(suggestions).toHaveCount(0);

  await addressField.fill('k');
  await suggestions.nth(1).hover();
  const street = (await suggestions.nth(1).locator('b').textContent())!;
  await page.mouse.down();
  await addressField.press('End');
  await page.keyboard.type('a');
  await expect(suggestions.nth(1)).not.toContainText(street);
  await page.mouse.up();
  await expect(popup.getByLabel('Street')).toHaveValue(street);
});

test('keeps the typed address when the popup is closed and opened again', async ({ page }) => {
  const popup = await openAddressPopup(page);
  const addressField = popup.getByPlaceholder('Type your address here');
  await addressField.fill('elias 12');
  await popup.getByRole('button', { name: 'Close' }).click();
  await expect(popup).toBeHidden();
  await selectDelivery(page);
  await expect(addressField).toBeVisible();
  await expect(addressField).toHaveValue('elias 12');
  await addressField.press('Enter');
  await expect(popup.getByLabel('Street')).toHaveValue('Elias Street');
  await popup.getByRole('button', { name: 'Type another address' }).click();
  await expect(addressField).toHaveValue('');
});

test('saves a house number or pin position only after the server has confirmed it', async ({ page, demo }) => {
  const popup = await findAddress(page, 'elias 12');
  await popup.getByLabel('Number').fill('900');
  await popup.getByRole('button', { name: 'Check address' }).click();
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(popup.getByRole('button', { name: 'Check address' }), 'the address is still unchecked').toBeFocused();
  await popup.getByLabel('Number').fill('12');
  await popup.getByRole('button', { name: 'Check address' }).click();
  await expect(popup.getByRole('button', { name: 'Save address' })).toBeVisible();

  const pinPosition = await centreOf(pin(popup));
  demo.nextRequest(addressCheckOperation, { fail: 503, delay: 500, times: 2 });
  await drag(page, pin(popup), [60, 40]);
  await expect(popup.getByText('Loading')).toBeVisible();
  await expect(popup.locator('ion-button'), 'disabled while the pin is checked').toHaveAttribute(
    'aria-disabled',
    'true',
  );
  await expect(page.getByText('There is a connection issue')).toBeVisible();
  await page.getByRole('button', { name: 'OK' }).click();
  const distanceMoved = async () => {
    const { x, y } = await centreOf(pin(popup));
    return Math.hypot(x - pinPosition.x, y - pinPosition.y);
  };
  await expect.poll(distanceMoved, 'the pin goes back').toBeLessThan(2);

  await popup.getByRole('button', { name: 'Save address' }).click();
  await expect.poll(() => selectedAddress(page)).toMatchObject({ userLat: 37.96268, userLng: 23.72372 });
});

test('saves the position of a moved pin with the address', async ({ page }) => {
  const popup = await findAddress(page, 'elias 12');
  await drag(page, pin(popup), [60, 40]);
  await expect(popup.getByText('Post code: 117 41')).toBeVisible();
  await popup.getByRole('button', { name: 'Save address' }).click();
  await expect.poll(async () => (await selectedAddress(page))?.userLat).toBeLessThan(37.9626);
});

test('does not save an address outside all delivery areas', async ({ page, demo }) => {
  const popup = await findAddress(page, 'farou 5');
  const outsideMessage = 'There is no available store that can serve your location';
  await expect(popup.getByText(outsideMessage)).toBeVisible();
  await popup.getByRole('button', { name: 'Save address' }).click();
  await expect(page.getByRole('alertdialog').getByText(outsideMessage)).toBeVisible();
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(popup.getByRole('button', { name: 'Save address' })).toBeEnabled();
  expect(await selectedAddress(page)).toBeNull();
  expect(demo.requestsFor('quenvo-check-formatted-address')).toEqual([]);
});

test.describe('a customer', () => {
  test.use({ signedInAs: '6900000000' });

  test('sees the delivery charge of a store that delivers to the new address', async ({ page }) => {
    const popup = await findAddress(page, 'lemonias 12');
    await popup.getByRole('button', { name: /Grill & Pizza/ }).click();
    const deliveryAreasPopup = page.locator('app-delivery-areas-info-modal');
    await expect(deliveryAreasPopup.getByText('2.50€')).toBeVisible();
    await page.keyboard.press('Escape');
    await expect(deliveryAreasPopup).toBeHidden();
    await expect(popup).toBeVisible();
  });

  test('saves a new address after selecting one of the two stores that deliver to it', async ({ page, demo }) => {
    const popup = await findAddress(page, 'lemonias 12');
    await popup.getByRole('button', { name: 'Save address' }).click();
    await page.getByRole('button', { name: 'Pangrati Café 3 Platanou Square' }).click();

    await expect
      .poll(() => selectedAddress(page))
      .toMatchObject({ formatted_address: 'Lemonias Street 12, Plaka 105 58' });
    expect(await page.evaluate(() => localStorage.getItem('store_id'))).toBe('pondic-cafe');
    expect(demo.customers.get('6900000000')?.addresses).toMatchObject([
      { address_components: { street_number: '12' } },
    ]);
  });

  test('chooses only between the meeting points if customers cannot add addresses', async ({ page, demo }) => {
    demo.setGroup('talvero');
    demo.nextRequest('groupapp.json', { response: { ...groups['talvero'].groupApp, disable_address_crud: true } });
    // The address of a meeting point that the customer has chosen before.
    const { address, fixed_address_id } = groups['talvero'].meetingPoints![0];
    demo.customers.get('6900000000')!.addresses = [{ ...address, fixed_address_id }];
    await page.goto('/');
    await selectDelivery(page);
    await expect(page.locator('app-fixed-points-address-selection-modal')).toBeVisible();
  });
});

test('lets a guest select a meeting point, but none outside the delivery areas', async ({ page, demo }) => {
  demo.setGroup('talvero');
  await page.goto('/');
  await selectDelivery(page);
  await page.locator('app-fixed-points-address-confirmation-popup').getByText('Meeting').click();
  const [mapPopup, listPopup] = ['app-selected-fixed-points-address-modal', 'app-fixed-points-address-selection-modal'];
  const continueButton = page.locator(mapPopup).getByRole('button', { name: 'CONTINUE' });

  await page
    .locator(listPopup)
    .getByRole('button', { name: /Προβλήτα/ })
    .click();
  await expect(page.getByText('This meeting place is out of delivery areas!')).toBeVisible();
  await expect(continueButton).toBeDisabled();

  await page
    .locator(mapPopup)
    .getByRole('button', { name: /Ακτή Φάρου/ })
    .click();
  await page
    .locator(listPopup)
    .getByRole('button', { name: /Πύλη του σταδίου/ })
    .click();
  await expect(page.getByText('Minimum order 5.00€')).toBeVisible();
  await continueButton.click();
  await expect.poll(() => selectedAddress(page)).toMatchObject({ fixed_address_id: 'stadium-gate', userLat: 37.9688 });
});

onPhone.describe('on a phone', () => {
  onPhone('checks the address only once after the customer has moved the map three times', async ({ page, demo }) => {
    const popup = await openAddressPopup(page);
    await page.getByRole('button', { name: 'No' }).click();
    await popup.getByPlaceholder('Type your address here').fill('elias 12');
    await page.keyboard.press('Enter');
    await expect(popup.getByText('Move the map in order to fine-tune your location')).toBeVisible();
    await page.clock.pauseAt(demo.now() + 60_000);
    for (let i = 0; i < 3; i++) await drag(page, popup.locator('app-map'), [-20, -30]);
    await page.clock.resume();
    await expect(popup.getByText('Post code: 117 41')).toBeVisible();
    expect(demo.requestsFor(addressCheckOperation)).toHaveLength(2);
    await popup.getByRole('button', { name: 'Save address' }).click();
    await expect.poll(async () => (await selectedAddress(page))?.userLat).toBeLessThan(37.9626);
  });

  onPhone('finds the address by GPS once the customer has enabled it', async ({ page, phone, demo }) => {
    let gpsEnabled = false;
    phone.plugins['Geolocation'].getCurrentPosition = () => {
      if (!gpsEnabled) throw Object.assign(new Error('off'), { code: 'OS-PLUG-GLOC-0007' });
      return { coords: { latitude: 37.9733, longitude: 23.734 } };
    };
    const popup = await openAddressPopup(page);
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect(page.getByText('Please enable your GPS')).toBeVisible();
    gpsEnabled = true;
    await page.locator('ion-alert').getByRole('button', { name: 'FIND LOCATION' }).click();

    await expect(popup.getByText('Lemonias Street 20, 105 58')).toBeVisible();
    await popup.getByRole('button', { name: 'CONTINUE' }).click();
    await expect(page.locator('ion-alert input').first()).toBeFocused();
    await page.getByPlaceholder('Postal code').fill('');
    await page.locator('ion-alert').getByRole('button', { name: 'Save address' }).click();
    await expect(page.getByText('Please fill all the address fields')).toBeVisible();
    await page.getByPlaceholder('Postal code').fill('10558');
    await page.locator('ion-alert').getByRole('button', { name: 'Save address' }).click();
    await page.getByRole('button', { name: 'Pangrati Café 3 Platanou Square' }).click();
    await expect
      .poll(() => selectedAddress(page))
      .toMatchObject({ formatted_address: 'Lemonias Street 20, Athens 10558', userLat: 37.9733 });
    expect(demo.requestsFor('quenvo-get-address-from-coordinates').map(({ body }) => body)).toMatchObject([
      { postCodeForCheck: null },
      { postCodeForCheck: '10558' },
    ]);
  });

  onPhone('ignores a late GPS position once the customer has begun to type', async ({ page, phone }) => {
    let reportPosition: () => void;
    const positionReported = new Promise<void>(resolve => (reportPosition = resolve));
    phone.plugins['Geolocation'].getCurrentPosition = () =>
      positionReported.then(() => ({ coords: { latitude: 37.9733, longitude: 23.734 } }));
    const popup = await openAddressPopup(page);
    await page.getByRole('button', { name: 'Yes' }).click();
    await popup.getByRole('button', { name: 'Type another address' }).click();
    await popup.getByPlaceholder('Type your address here').click();
    reportPosition!();
    await page.keyboard.type('mourias 48');
    await page.keyboard.press('Enter');
    await expect(popup.getByLabel('Street')).toHaveValue('Mourias Street');
    await expect(popup.getByRole('button', { name: /Kypseli Market/ })).toBeVisible();
    await expect(popup.getByRole('button', { name: /Pangrati/ })).toBeHidden();
  });

  onPhone('lets the customer type an address if the GPS position is outside all areas', async ({ page, phone }) => {
    phone.position = { latitude: 37.9429, longitude: 23.6466, accuracy: 10 };
    const popup = await openAddressPopup(page);
    await page.getByRole('button', { name: 'Yes' }).click();
    await popup.getByRole('button', { name: 'CONTINUE' }).click();
    await page.locator('ion-alert').getByRole('button', { name: 'Save address' }).click();
    await expect(page.getByRole('alertdialog')).toContainText('There is no available store');
    await page.getByRole('button', { name: 'OK' }).click();
    await popup.getByRole('button', { name: 'Type another address' }).click();
    await expect(popup.getByPlaceholder('Type your address here')).toBeVisible();
  });
});

test('shows a spinner in the cart while the new address is being saved', async ({ page, demo }) => {
  await page.goto('/#/cart');
  const deliveryMethod = page.locator('app-delivery-method-address');
  await deliveryMethod.getByRole('button', { name: 'DELIVERY METHOD' }).click();
  await page.locator('app-order-now-popup').getByText('Delivery', { exact: true }).click();
  await page.getByPlaceholder('Type your address here').fill('12 Elias Street, Koukaki');
  await page.keyboard.press('Enter');
  const release = demo.nextRequest('quenvo-check-formatted-address', { delay: Infinity });
  await page.getByRole('button', { name: 'Save address' }).click();
  await expect(deliveryMethod.locator('ion-spinner')).toBeVisible();
  release();
  await expect(deliveryMethod).toContainText('Elias Street 12');
  await expect(deliveryMethod.locator('ion-spinner')).toBeHidden();
});
