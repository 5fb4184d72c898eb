import type { Page } from '@playwright/test';
import type { Demo } from '../demo/demo';
import type { ReservationRequest } from '../src/core/records/reservation';
import { button, expect, runUntil, signIn, signInOtherCustomer, test } from './fixture';

const eleni = '6900000000';
const savedData = { store_id: 'pondic-grill' };

const table = (page: Page, name: string) => page.locator('app-reservation-table', { hasText: name });
const reservationCard = (page: Page) => page.locator('app-reservations-item');
const peopleField = (page: Page) => page.getByRole('spinbutton', { name: /^Number of people/ });
const reservationRequests = (demo: Demo) => demo.requestsFor('quenvo-handle-reservation');

const openReservationPage = (page: Page) => page.goto('/#/reservations/new-reservation');

/** Reserves the table for a time slot from its details. */
async function reserveSlot(page: Page, name: string, slot: string) {
  await table(page, name).getByRole('button', { name: 'Information' }).click();
  const todaysSlots = page.locator('app-reservation-table-info-modal details[open]').first();
  await todaysSlots.locator('div', { hasText: slot }).getByRole('button', { name: 'RESERVE' }).click();
}

/** Sets the hour or minute in the time picker. Its last two columns are hour and minute. */
async function setTime(page: Page, buttonName: RegExp, unit: 'hour' | 'minute', value: string) {
  await button(page, buttonName).click();
  const columns = page.locator('app-time-wheel ion-picker-column:visible');
  const column = columns.nth(unit === 'hour' ? -2 : -1);
  // Ionic 9: `click()` may scroll the wheel. After a scroll, the wheel selects the value at which it has stopped, even
  // if another value was clicked meanwhile.
  await column.getByRole('button', { name: value, exact: true }).dispatchEvent('click');
  await button(page, 'OK').click();
}

async function prepay(page: Page, amount: string) {
  await page.getByText('I accept the payment terms').click();
  await button(page, `PAY ONLINE ${amount}€`).click();
}

/** Enters the card holder's address, which the bank requires. */
async function enterAddress(page: Page) {
  await page.getByLabel('CARD HOLDER').fill('ELENI MARINOU');
  await page.getByLabel('ADDRESS', { exact: true }).fill('Elias Street');
  await page.getByLabel('ADDRESS NUMBER').fill('12');
  await page.getByLabel('ZIP').fill('117 41');
  await button(page, 'OK').click();
}

async function goToBank(page: Page) {
  await enterAddress(page);
  const bankPagePromise = page.context().waitForEvent('page');
  await button(page, 'CONTINUE').click();
  return bankPagePromise;
}

test.use({ localStorage: savedData });

test('reserves a table for a guest who signs in, enters the last name and pays in advance', async ({ page, demo }) => {
  demo.customers.get(eleni)!.lastName = '';
  await openReservationPage(page);
  await reserveSlot(page, 'By the window', '20:00 - 23:00');
  await expect(page.getByText('You must be logged in to complete the reservation')).toBeVisible();
  await signIn(page, demo, eleni);

  await expect(page.getByLabel('Name', { exact: true })).toHaveValue('Eleni');
  await page.getByLabel('Last Name').fill('Marinou');
  await button(page, 'CONTINUE').click();

  await expect(page.locator('app-send-reservation-info-popup')).toContainText('Reservation time: 20:00 - 23:00');
  await expect(peopleField(page)).toHaveAccessibleName('Number of people (2 - 4):');
  await peopleField(page).fill('5');
  await expect(button(page, 'CONTINUE')).toBeDisabled();
  await peopleField(page).press('Tab');
  await expect(page.getByText('Recommended number of people: 2 - 4')).toBeVisible();
  await peopleField(page).fill('3');
  await page.getByLabel('Is there something to celebrate?').fill('Our first year');
  await button(page, 'CONTINUE').click();
  await button(page, 'PAY ONLINE 20.00€').click();
  await expect(page.getByText('Please accept the terms of use')).toBeVisible();
  await button(page, 'OK').click();
  expect(reservationRequests(demo)).toEqual([]);

  await prepay(page, '20.00');
  await expect(reservationCard(page)).toContainText('Payment pending');
  const bankPage = await goToBank(page);
  await expect(bankPage.getByText('20€')).toBeVisible();
  await bankPage.getByRole('button', { name: 'Pay' }).click();
  await expect(page.getByText('Navigating to safe bank')).toBeHidden();
  await expect(reservationCard(page)).toContainText('Pending');
  expect(demo.state.reservations).toMatchObject([
    { res_status: 'pending', numberofseats: 3, formAnswers: [{ id: 'occasion', answer: 'Our first year' }] },
  ]);
});

test.describe('for a signed-in customer', () => {
  test.use({ signedInAs: eleni });

  test('does not reserve twice when the response is lost, or when the customer repeats a declined payment', async ({
    page,
    demo,
  }) => {
    await openReservationPage(page);
    await reserveSlot(page, 'By the window', '20:00 - 23:00');
    await peopleField(page).fill('2');
    await button(page, 'CONTINUE').click();
    demo.nextRequest('quenvo-handle-reservation', { loseResponse: 'silently' });
    await prepay(page, '20.00');
    await expect.poll(() => reservationRequests(demo)).toHaveLength(1);
    await page.clock.fastForward(10_000);
    await runUntil(page, reservationCard(page));
    expect(reservationRequests(demo)).toHaveLength(1);

    const bankPage = await goToBank(page);
    await bankPage.getByRole('button', { name: 'Decline' }).click();
    await button(page, 'Close').click();
    await button(page, 'ONLINE PAYMENT').click();
    await expect(peopleField(page)).toHaveValue('2');
    await button(page, 'CONTINUE').click();
    await prepay(page, '20.00');
    const secondBankPage = await goToBank(page);
    await secondBankPage.getByRole('button', { name: 'Pay' }).click();
    await expect(reservationCard(page)).toContainText('Pending');
    expect(reservationRequests(demo)).toHaveLength(1);
    expect(demo.state.reservations).toHaveLength(1);
  });

  test('asks before a second reservation if the server made the first one despite a connection error', async ({
    page,
    demo,
  }) => {
    await openReservationPage(page);
    await button(page, 'Kolonaki').click();
    await reserveSlot(page, 'Between the barrels', '19:00 - 22:00');
    await peopleField(page).fill('2');
    demo.nextRequest('quenvo-handle-reservation', { loseResponse: 'silently', times: 2 });
    const endFailure = demo.nextRequest('quenvo-fetch-reservations', { fail: 'connection', times: Infinity });
    await button(page, 'CONTINUE').click();
    await runUntil(page, page.getByText('There is a connection issue'));
    await button(page, 'OK').click();
    endFailure();

    await button(page, 'Koukaki').click();
    await reserveSlot(page, 'By the window', '20:00 - 23:00');
    await button(page, 'CONTINUE').click();
    await prepay(page, '20.00');
    await expect(page.getByText('Kolonaki Cellar: Tuesday 3 March, 19:00')).toBeVisible();
    await button(page, 'No').click();
    await expect(reservationCard(page)).toContainText('Between the barrels');
    await expect(page.getByRole('dialog'), 'no payment is required').toHaveCount(0);
    expect(demo.state.reservations).toHaveLength(1);
  });

  test('allows the payment of a reservation without an end time before the reservation starts', async ({
    page,
    demo,
  }) => {
    const date = demo.now() + 3_600_000;
    const store_id = 'pondic-grill';
    const { customer_id } = demo.customers.get(eleni)!;
    const unpaidReservation = {
      res_status: 'pendingPayment',
      table_id: 'hall-window',
      numberofseats: 2,
      prepay_amount: 20,
    } as const;
    const nullFields: object = { dateEnd: null, order_status: null };
    demo.state.reservations.push({
      res_id: '1',
      store_id,
      customer_id,
      date,
      updated_timestamp: 0,
      ...unpaidReservation,
      ...nullFields,
    });
    await page.goto('/#/reservations');
    await button(page, 'ONLINE PAYMENT').click();
    await button(page, 'CONTINUE').click();
    await expect(button(page, 'PAY ONLINE 20.00€')).toBeVisible();
  });

  test.describe(() => {
    // The app waits only five seconds for the customer record. On a slow network, the tables load later than that.
    test.use({ slow: false });

    test('does not ask to sign in while the customer record is loading', async ({ page, demo }) => {
      const release = demo.nextRequest('get-customer-data', { delay: Infinity });
      await openReservationPage(page);
      await reserveSlot(page, 'By the window', '20:00 - 23:00');
      await expect(page.locator('app-reservation-table-info-modal')).toBeHidden();
      release();
      await expect(peopleField(page)).toBeVisible();
      await expect(page.getByText('You must be logged in')).toBeHidden();
    });
  });

  test('keeps the time and number of people when somebody else has just taken the table', async ({ page, demo }) => {
    await openReservationPage(page);
    await reserveSlot(page, 'By the window', '18:00 - 20:00');
    await peopleField(page).fill('4');
    await reserveElsewhere(demo, 'hall-window', '18:00', '20:00');
    await button(page, 'CONTINUE').click();
    await expect(page.getByText('has just been taken')).toBeVisible();
    await button(page, 'OK').click();

    await expect(table(page, 'By the window')).toContainText('Not available');
    const roundTable = table(page, 'The round table');
    await expect(roundTable).toContainText('18:00 - 20:00');
    await roundTable.getByRole('button', { name: 'select' }).click();
    await expect(peopleField(page)).toHaveValue('4');
    demo.nextRequest('quenvo-handle-reservation', { loseResponse: true, times: 2 });
    await button(page, 'CONTINUE').click();
    await runUntil(page, reservationCard(page));
    await expect(reservationCard(page)).toContainText('The round table');
    expect(demo.state.reservations.map(({ table_id }) => table_id)).toEqual(['hall-window', 'hall-round']);
  });

  test('discards a reservation form when another window signs in a different customer', async ({ page, demo }) => {
    const nextMobile = '6911111111';
    demo.signIn(nextMobile);
    Object.assign(demo.customers.get(nextMobile)!, { firstName: 'Nikos', lastName: 'Pappas' });
    await openReservationPage(page);
    await reserveSlot(page, 'By the window', '20:00 - 23:00');
    await peopleField(page).fill('4');
    await page.getByLabel('Is there something to celebrate?').fill('Our first year');
    await button(page, 'CONTINUE').click();
    await expect(button(page, 'PAY ONLINE 20.00€')).toBeVisible();
    await signInOtherCustomer(page, demo, nextMobile);
    await expect(page.getByRole('dialog')).toHaveCount(0);
    expect(reservationRequests(demo)).toEqual([]);

    await reserveSlot(page, 'By the window', '20:00 - 23:00');
    await expect(peopleField(page)).toHaveValue('');
    await expect(page.getByLabel('Is there something to celebrate?')).toHaveValue('');
  });

  test('closes the payment popup when the reservation is paid in another window', async ({ page, demo }) => {
    await reserveElsewhere(demo, 'hall-window', '20:00', '23:00', eleni);
    await page.goto('/#/reservations');
    await button(page, 'ONLINE PAYMENT').click();
    await button(page, 'CONTINUE').click();
    await expect(button(page, 'PAY ONLINE 20.00€')).toBeVisible();
    // Repeats the change, since the WebSocket may not be open yet.
    await expect(async () => {
      demo.changeReservation(demo.state.reservations[0], { res_status: 'pending' });
      await expect(button(page, 'PAY ONLINE 20.00€')).toBeHidden({ timeout: 1000 });
    }).toPass();
    await expect(button(page, 'ONLINE PAYMENT')).toBeHidden();
  });

  test('shows a reservation as paid even if the event about its payment was lost', async ({ page, demo }) => {
    await reserveElsewhere(demo, 'hall-window', '20:00', '23:00', eleni);
    await page.goto('/#/reservations');
    await expect(button(page, 'ONLINE PAYMENT')).toBeVisible();
    await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(1);
    demo.blockChannels();
    demo.changeReservation(demo.state.reservations[0], { res_status: 'pending' });
    demo.blockChannels(false);
    await runUntil(page, reservationCard(page).getByText('Pending'));
    await expect(button(page, 'ONLINE PAYMENT')).toBeHidden();
  });

  test('does not open the bank page for a reservation that is paid already', async ({ page, demo }) => {
    await reserveElsewhere(demo, 'hall-window', '20:00', '23:00', eleni);
    const [reservation] = demo.state.reservations;
    // Older records contain `numberofseats` as a string.
    Object.assign(reservation, { numberofseats: '2' });
    await page.goto('/#/reservations');
    await button(page, 'ONLINE PAYMENT').click();
    await button(page, 'CONTINUE').click();
    await prepay(page, '20.00');
    await expect(reservationCard(page)).toContainText('Your payment is under way');
    await expect.poll(() => demo.requestsFor('renew_token')).toHaveLength(1);
    demo.blockChannels();
    demo.changeReservation(reservation, { res_status: 'pending' });
    await enterAddress(page);
    await button(page, 'CONTINUE').click();
    await expect(page.getByText('There is nothing left to pay')).toBeVisible();
    await expect(reservationCard(page)).toContainText('Pending');
    expect(page.context().pages()).toHaveLength(1);
  });

  test('offers no payment for a reservation that has ended', async ({ page, demo }) => {
    await reserveElsewhere(demo, 'hall-window', '20:00', '23:00', eleni);
    await page.goto('/#/reservations');
    await expect(button(page, 'ONLINE PAYMENT')).toBeVisible();
    await page.clock.fastForward('11:01:00');
    await expect(button(page, 'ONLINE PAYMENT')).toBeHidden();
    await expect(reservationCard(page)).toContainText('Payment pending');
  });

  test.describe('when the store selected for orders takes no reservations', () => {
    test.use({ localStorage: { store_id: 'pondic-cafe' } });

    test('shows and makes reservations at the stores that take them', async ({ page, demo }) => {
      await reserveElsewhere(demo, 'hall-window', '20:00', '23:00', eleni);
      await page.goto('/');
      await button(page, 'RESERVATION').click();
      await expect(page.getByText('12 Elias Street, Koukaki')).toBeVisible();
      await button(page, 'Kolonaki').click();
      await reserveSlot(page, 'Between the barrels', '19:00 - 22:00');
      await expect(page.getByText('Kolonaki Cellar')).toBeVisible();
      await peopleField(page).fill('2');
      await button(page, 'CONTINUE').click();
      await expect(reservationCard(page)).toContainText('Kolonaki Cellar');
      await expect(reservationCard(page)).toContainText('Number of people: 2');

      await button(page, 'Koukaki').click();
      await expect(reservationCard(page)).toContainText('By the window');
      await expect(reservationCard(page)).toContainText('03/03/2026 20:00 - 23:00');
      expect(demo.state.reservations.map(({ store_id }) => store_id)).toEqual(['pondic-grill', 'pondic-cellar']);
    });
  });

  test('selects day and time of a reservation by keyboard', async ({ page }) => {
    // Makes lists scroll without an animation.
    await page.emulateMedia({ reducedMotion: 'reduce' });
    const pressKeys = async (...keys: string[]) => {
      for (const key of keys) await page.keyboard.press(key);
    };
    await openReservationPage(page);
    // The button appears some frames after the tables are loaded.
    const noTableButton = button(page, 'Reservation without table');
    await expect(noTableButton).toBeEnabled();
    await noTableButton.press('Enter');
    await expect(page.getByRole('dialog', { name: 'RESERVATION DATE' })).toBeFocused();
    await pressKeys('Tab', 'Tab', 'Enter');
    await expect(page.getByRole('alertdialog')).toBeFocused();
    const dayOption = page.getByRole('radio', { name: 'Wed, 04 Mar' });
    await pressKeys('ArrowDown', 'ArrowDown');
    await expect(dayOption).toBeFocused();
    await pressKeys('Tab', 'Tab');
    await expect(button(page, 'select').last()).toBeFocused();
    await expect(dayOption, 'the list has scrolled to it').toBeInViewport({ ratio: 1 });
    await pressKeys('Enter');
    await expect(button(page, 'Select date, Wed, 04 Mar')).toBeFocused();
    await pressKeys('Tab', 'Enter');
    await expect(page.getByRole('dialog', { name: 'Select hour' })).toBeFocused();
    await pressKeys('Tab', 'Tab', 'ArrowDown', 'Tab', 'Tab', 'Enter');
    await expect(button(page, /^From \d\d:00$/)).toBeFocused();
  });

  test('keeps the selected time when the customer changes the restaurant', async ({ page }) => {
    await openReservationPage(page);
    await button(page, 'Kolonaki').click();
    await reserveSlot(page, 'Between the barrels', '19:00 - 22:00');
    await button(page, 'Close').click();
    await button(page, 'Koukaki').click();
    await expect(table(page, 'The round table')).toContainText('19:00 - 22:00');
    await expect(table(page, 'By the window')).toContainText('Not available');
    await table(page, 'The round table').getByRole('button', { name: 'select' }).click();
    await expect(page.locator('app-send-reservation-info-popup')).toContainText('Reservation time: 19:00 - 22:00');
  });

  test('reserves a fixed time slot as a whole even if the customer has selected only a part of it', async ({
    page,
    demo,
  }) => {
    await openReservationPage(page);
    await reserveSlot(page, 'By the window', '18:00 - 20:00');
    await button(page, 'Close').click();
    await table(page, 'The friends’ corner').getByRole('button', { name: 'select' }).click();
    await peopleField(page).fill('4');
    await button(page, 'CONTINUE').click();
    await expect(reservationCard(page)).toContainText('12:00 - 20:00');
    expect(demo.state.reservations).toMatchObject([{ table_id: 'roof-corner', res_status: 'pending' }]);
  });

  test('shows that an area has no table for the number of people', async ({ page }) => {
    await openReservationPage(page);
    const areaSelect = page.getByRole('region', { name: 'Reservation area' }).locator('ion-select');
    await expect(areaSelect.locator('[part=label]')).toHaveText('Select', { useInnerText: true });
    await areaSelect.click();
    await page.getByRole('radio', { name: 'No category' }).click();
    await page.getByRole('alertdialog').getByRole('button', { name: 'select' }).click();
    await expect(table(page, 'At the bar')).toBeVisible();
    await page.getByRole('region', { name: 'Number of people' }).getByRole('button', { name: 'More' }).click();
    await expect(page.getByText('Not available')).toBeVisible();
  });

  test('reserves seats without choosing a table, with a prepayment for each person, at a store without card payments for orders', async ({
    page,
    demo,
  }) => {
    await openReservationPage(page);
    await button(page, 'Kolonaki').click();
    await button(page, 'Reservation without table').click();
    await page.locator('app-reservation-date-popup ion-select').click();
    await page.getByRole('radio', { name: 'Wed, 04 Mar' }).click();
    await page.getByRole('alertdialog').getByRole('button', { name: 'select' }).click();
    await setTime(page, /^From/, 'hour', '22');
    await setTime(page, /^To/, 'minute', '30');
    await button(page, 'Create reservation').click();
    await expect(page.getByText('Reservation time: 22:00 - 00:30')).toBeVisible();
    await expect(page.getByText('Prepay: -')).toBeVisible();
    await peopleField(page).fill('3');
    await expect(page.getByText('Prepay: 12.30€')).toBeVisible();
    await button(page, 'CONTINUE').click();
    await prepay(page, '12.30');
    await expect(reservationCard(page)).toContainText('04/03/2026 22:00 - 00:30');
    expect(demo.state.reservations).toMatchObject([{ prepay_amount: 12.3, table_id: 'no_table' }]);
  });
});

/** Reserves a table by an API request, as another customer unless `mobile` is given. */
async function reserveElsewhere(demo: Demo, table_id: string, from: string, to: string, mobile = '6911111111') {
  const timestampOf = (time: string) => `${Date.parse(`2026-03-03T${time}+02:00`)}`;
  const reservation: Partial<ReservationRequest> = {
    table_id,
    seats: 2,
    store_id: 'pondic-grill',
    date: timestampOf(from),
    availablePeriod: { slot_id: '', start: timestampOf(from), end: timestampOf(to) },
  };
  const response = await fetch(`${demo.url}/api/qvv5/quenvo-handle-reservation`, {
    method: 'POST',
    headers: { Authorization: demo.signIn(mobile) },
    body: JSON.stringify({ reservation }),
  });
  expect(await response.json()).toMatchObject({ success: true });
}
