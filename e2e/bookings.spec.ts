import type { Locator, Page } from '@playwright/test';
import { groups } from '../demo/data/groups';
import type { Demo } from '../demo/demo';
import type { FinalPriceRequest } from '../src/core/records/cart';
import { button, expectHistoryEntries, expect, runUntil, test } from './fixture';

const eleni = '6900000000';
const hour = (page: Page, name: string) => page.getByRole('radio', { name, exact: true });
const staffPopup = (page: Page) => page.locator('.artistModalCss');
const dayPopup = (page: Page) => page.locator('.reservation-select-date');
const continueButton = (popup: Locator) => popup.getByRole('button', { name: 'Continue' });
const bookingCard = (page: Page) => page.locator('app-booking-card');
const kioskPaymentText = (page: Page) => page.getByText("at the store's KIOSK to complete your payment");
const appointmentsPath = '/#/reservationSystem/reservation-my-dates';

test.use({ signedInAs: eleni, localStorage: { store_id: 'orlinda-cafe', selectedPaymentMethodID: '"cash"' } });
test.beforeEach(({ demo }) => demo.setGroup('orlinda'));

/** Chooses a service and a staff member. The popup for day and hour then opens. */
async function chooseStaff(page: Page) {
  await page.goto('/#/reservationSystem/reservation-catalog');
  await button(page, 'Barista lesson').click();
  // A staff member without an account can't be booked.
  await expect(page.getByRole('radio', { name: 'Iris' })).toBeDisabled();
  await page.getByRole('radio', { name: 'Mara' }).check();
  await continueButton(staffPopup(page)).click();
}

/** Prepares a booking for tomorrow, and stops at the summary with the Send button. */
async function bookTomorrow(page: Page, time = '10:30') {
  await chooseStaff(page);
  await button(page, /Tomorrow/).click();
  await hour(page, time).check();
  await continueToSummary(page);
}

async function continueToSummary(page: Page) {
  await continueButton(dayPopup(page)).click();
  await button(page, 'Submit Appointment').click();
}

/** Books the staff member Mara for another customer tomorrow, so that she is not free between `from` and `to`. */
const bookForAnotherCustomer = ({ state }: Demo, from = '10:30', to = '12:00') =>
  state.reservations.push({
    res_id: 'taken',
    store_id: 'orlinda-cafe',
    customer_id: 'somebody',
    table_id: 'mara',
    updated_timestamp: 0,
    date: Date.parse(`2026-03-04T${from}+02:00`),
    dateEnd: Date.parse(`2026-03-04T${to}+02:00`),
  });

test('books a service once although Send is tapped twice and the response is lost', async ({ page, demo }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await bookTomorrow(page);
  const summary = page.locator('app-order-summary');
  await expect(summary).toContainText('Wednesday, 4 March, 10:30');
  await expect(summary).toContainText('Artist: Mara');
  demo.nextRequest('createorder', { loseResponse: 'silently' });
  await button(page, 'Send').dblclick();
  await expect(page.getByText('Sending your reservation')).toBeVisible();
  await runUntil(page, page.getByText('Would you like to schedule another appointment?'));
  expect(demo.state.orders).toHaveLength(1);
  expect(demo.requestsFor('createorder')[0].body).toMatchObject({
    preorder: false,
    reservation_hour: '10:30',
    reservation_table_id: 'mara',
    dinein_table_id: 'table-mara',
  });

  await expect(page).toHaveURL(/my-dates/);
  await expect(page.getByRole('dialog', { name: 'Your appointment is booked' })).toBeVisible();
  await button(page, 'No').click();
  await expect(bookingCard(page)).toContainText('Wednesday 4 March, 10:30');
  await expect(page.getByRole('navigation')).toHaveCount(1);
  await page.reload();
  await bookingCard(page).click();
  await expect(page.getByText(demo.state.reservations[0].kiosk_one_time_password!)).toBeVisible();
  await expect(kioskPaymentText(page), 'the store has no kiosk').toBeHidden();
});

test('books both appointments sent from two windows, even if one is reloaded before its response arrives', async ({
  page,
  context,
  demo,
}) => {
  const successMessage = (window: Page) => window.getByText('Would you like to schedule another appointment?');
  const secondWindow = await context.newPage();
  await bookTomorrow(secondWindow, '16:00');
  await bookTomorrow(page);
  const releaseResponse = demo.nextRequest('createorder', { delay: Infinity });
  await button(page, 'Send').click();
  await expect.poll(() => demo.requestsFor('createorder')).toHaveLength(1);
  await button(secondWindow, 'Send').click();
  await page.reload({ waitUntil: 'commit' });
  releaseResponse();
  await runUntil(secondWindow, successMessage(secondWindow));
  await runUntil(page, successMessage(page));
  expect(demo.state.reservations).toHaveLength(2);
});

test.describe('as a guest', () => {
  test.use({ signedInAs: undefined });

  async function signInDuringBooking(page: Page, demo: Demo, mobile: string) {
    await chooseStaff(page);
    await button(page, /Tomorrow/).click();
    await hour(page, '10:30').check();
    await continueButton(dayPopup(page)).click();
    await button(page, 'LOGIN / REGISTER').click();
    const fieldFor = (autocomplete: string) => page.locator(`input[autocomplete=${autocomplete}]`);
    await fieldFor('tel').fill(mobile);
    await fieldFor('tel').press('Enter');
    await expect(fieldFor('one-time-code')).toBeFocused();
    await fieldFor('one-time-code').fill(demo.code(mobile));
    await fieldFor('one-time-code').press('Enter');
  }

  test('keeps the chosen staff member, day and hour after signing in during a booking', async ({ page, demo }) => {
    await signInDuringBooking(page, demo, eleni);
    await expect(page.getByRole('textbox', { name: 'First Name' })).toHaveValue('Eleni');
    await button(page, 'Submit Appointment').click();
    await button(page, 'Send').click();
    await expect(page.getByText('Your appointment is booked')).toBeVisible();
    const start = Date.parse('2026-03-04T10:30+02:00');
    expect(demo.state.reservations).toMatchObject([{ table_id: 'mara', date: start }]);
  });

  test('keeps the focus in the name field after a new customer registers during a booking', async ({ page, demo }) => {
    await signInDuringBooking(page, demo, '6955555555');
    const name = page.getByRole('textbox', { name: 'First Name' });
    await expect(name).toBeFocused();
    await page.keyboard.type('Danai', { delay: 50 });
    await expect(name).toHaveValue('Danai');
  });
});

test('makes a service free with a coupon, whether the customer accepts it in the alert or ticks it in the cart', async ({
  page,
  demo,
}) => {
  const coupon = { timestamp: 1, status: 'active', description: 'Lesson on us', product_id: 'barista-lesson' } as const;
  demo.state.coupons.set(eleni, [coupon]);
  const total = page.locator('app-cart-prices .total dd');
  const lastPriceRequest = () => demo.requestsFor('calculateFinalPriceForCustomer').at(-1)!.body as FinalPriceRequest;
  await bookTomorrow(page);
  await button(page, 'Yes').click();
  await expect(total).toHaveText('0.00€');
  const requestFromAlert = lastPriceRequest();

  const checkbox = page.getByRole('checkbox', { name: 'Lesson on us' });
  await expect(() => checkbox.uncheck()).toPass();
  await expect(total).toHaveText('35.00€');
  await expect(page.locator('app-points-lines')).toContainText('35 points!');
  await expect(button(page, '35'), 'the link to the points is hidden').toBeHidden();
  const couponRequest = page.waitForRequest(request => !!request.postData()?.includes('selected_coupon'));
  await expect(() => checkbox.check()).toPass();
  await expect(total).toHaveText('0.00€');
  expect(lastPriceRequest().cart).toEqual(requestFromAlert.cart);
  expect((await couponRequest).postData()).toContain('Lesson+on+us');
});

test.describe('in a booking that starts with a coupon', () => {
  /** Ticks the coupon. Does nothing if the popup of the coupon's service is open, because it covers the checkbox. */
  const tickCoupon = (page: Page) =>
    expect(async () => {
      const checkbox = page.getByRole('checkbox', { name: 'On the house' });
      if (await staffPopup(page).isHidden()) await checkbox.check({ timeout: 1000 });
    }).toPass();

  /** Gives the customer a coupon, opens the popup with all coupons by its URL, and ticks the coupon. */
  async function openWithTickedCoupon(page: Page, product_id: string, demo: Demo) {
    demo.state.coupons.set(eleni, [{ timestamp: 1, status: 'active', description: 'On the house', product_id }]);
    await page.goto('/#/reservationSystem/reservation-catalog?showCouponsModal=true');
    await tickCoupon(page);
  }

  test('makes the service free, even if the customer goes back once before choosing a staff member', async ({
    page,
    demo,
  }) => {
    await openWithTickedCoupon(page, 'barista-lesson', demo);
    await button(page, 'Continue').click();
    await button(page, 'Barista lesson').click();
    await staffPopup(page).getByRole('button', { name: 'Back' }).click();
    await expect(staffPopup(page)).toBeHidden();
    await bookTomorrow(page);
    await expect(page.locator('app-cart-prices .total dd')).toHaveText('0.00€');
    await button(page, 'Send').click();
    await expect.poll(() => demo.state.orders).toMatchObject([{ grand_total: '0.00' }]);
  });

  test('opens the options of the free service each time the customer ticks the coupon', async ({ page, demo }) => {
    await page.route('**/calculateFinalPriceForCustomer', route => {
      const order = route.request().postDataJSON() as FinalPriceRequest;
      const hasTickedCoupon = order.coupons?.some(({ couponCheckbox }) => couponCheckbox);
      const productOfCoupon = { cart_id: `${demo.now()}`, product_id: 'cookie-lesson', gift: true };
      return route.continue({
        postData: { ...order, cart: hasTickedCoupon && !order.cart.length ? [productOfCoupon] : order.cart },
      });
    });
    await openWithTickedCoupon(page, 'cookie-lesson', demo);
    const details = page.locator('app-product-details');
    for (const closeProduct of [() => details.getByRole('button', { name: 'Close' }).click(), () => page.goBack()]) {
      await expect(page.getByRole('radio', { name: 'Animals' })).toBeVisible();
      await expectHistoryEntries(page, 4);
      await closeProduct();
      await button(page, 'Active coupons: 1').click();
      await tickCoupon(page);
    }
    await page.getByRole('radio', { name: 'Animals' }).check();
    await button(page, /^(ADD|UPDATE)/i).click();
    await expect(staffPopup(page)).toContainText('FREE');
  });
});

test.describe('at a store with extras', () => {
  test.use({ localStorage: { store_id: 'orlinda-cellar', selectedPaymentMethodID: '"cash"' } });

  const total = (page: Page) => page.locator('app-cart-prices .total dd');

  /** Chooses a tasting tomorrow. The popup with extras and comments then opens. */
  async function chooseTasting(page: Page) {
    await button(page, 'Five wines').click();
    await page.getByRole('radio', { name: 'Danae' }).check();
    await continueButton(staffPopup(page)).click();
    await button(page, /Tomorrow/).click();
    await hour(page, '18:00').check();
    await continueButton(dayPopup(page)).click();
  }

  test('adds the selected extras to the booking', async ({ page, demo }) => {
    await page.goto('/#/reservationSystem/reservation-catalog');
    await chooseTasting(page);
    await button(page, 'Submit Appointment').click();
    await expect(page.getByText('*Which glass?: You have to select')).toBeVisible();
    await page.getByRole('radio', { name: 'One to keep - 4.00€' }).check();
    await page.getByRole('button', { name: 'More' }).click();
    await expect(total(page)).toHaveText('32.00€');

    await button(page, 'Submit Appointment').click();
    await button(page, 'Send').click();
    await button(page, 'No').click();
    expect(demo.state.orders).toMatchObject([
      { grand_total: '32.00', cartCustomOptions: [{ title: 'Ποτήρι;' }, { title: 'Με το κρασί' }] },
    ]);
    await bookingCard(page).click();
    await expect(page.getByText('Total 32.00€')).toBeVisible();
    await expect(kioskPaymentText(page)).toBeVisible();
    delete demo.state.reservations[0].kiosk_one_time_password;
    await page.reload();
    await bookingCard(page).click();
    await expect(button(page, 'Edit Appointment')).toBeVisible();
    await expect(kioskPaymentText(page), 'the booking has no code').toBeHidden();
  });

  const commentsField = (page: Page) => page.getByRole('textbox', { name: 'Comments' });

  test('removes the extras and comments of a booking that the customer has left', async ({ page }) => {
    const comments = commentsField(page);
    const glass = page.getByRole('radio', { name: 'One to keep - 4.00€' });
    await page.goto('/#/reservationSystem/reservation-catalog');
    await chooseTasting(page);
    await comments.fill('For my sister');
    await glass.check();
    await expect(total(page)).toHaveText('26.00€');
    for (const popup of [page.locator('app-reservation-cart'), dayPopup(page), staffPopup(page)])
      await popup.getByRole('button', { name: 'Back' }).click();

    await chooseTasting(page);
    await expect(total(page)).toHaveText('22.00€');
    await expect(comments).toHaveValue('');
    await expect(glass).not.toBeChecked();
  });

  test('does not take over the comments of a booking in another window', async ({ page, context }) => {
    const secondWindow = await context.newPage();
    for (const window of [page, secondWindow]) {
      await window.goto('/#/reservationSystem/reservation-catalog');
      await chooseTasting(window);
    }
    await page.locator('app-reservation-cart').getByRole('button', { name: 'Back' }).click();
    await commentsField(secondWindow).fill('For my sister');
    await continueButton(dayPopup(page)).click();
    await expect(commentsField(page)).toHaveValue('');
  });
});

test('offers other hours or staff if another customer has booked the chosen hour before Send is tapped', async ({
  page,
  demo,
}) => {
  await bookTomorrow(page);
  bookForAnotherCustomer(demo);
  await button(page, 'Send').click();
  await expect(page.getByText('The time you have chosen is not available at the moment')).toBeVisible();
  await button(page, 'OK').click();

  // The popup still shows the hours of the chosen day, now without the taken one.
  await expect(hour(page, '12:00')).toBeVisible();
  await expect(hour(page, '10:30')).toBeHidden();
  await hour(page, '12:00').check();
  await continueToSummary(page);

  // Mara is now booked for the whole day, so the server offers only Stelios.
  bookForAnotherCustomer(demo, '10:00', '20:00');
  const tables = [{ table_id: 'stelios', name: { el: 'Στέλιος' }, dates: [] }];
  demo.nextRequest('quenvo-fetch-reservation-tables', { response: { success: true, tables } });
  await button(page, 'Send').click();
  await button(page, 'OK').click();
  await expect(page.getByRole('radio', { name: 'Στέλιος' })).not.toBeChecked();
  await expect(continueButton(staffPopup(page))).toBeHidden();
  expect(demo.state.orders).toEqual([]);
});

test('asks before a second booking if the first one succeeded although the app reported a failure', async ({
  page,
  demo,
}) => {
  await bookTomorrow(page);
  demo.blockChannels();
  const faults = [
    demo.nextRequest('getUserOrders', { fail: 503, times: 99 }),
    demo.nextRequest('createorder', { loseResponse: true, times: 99 }),
  ];
  await button(page, 'Send').click();
  await runUntil(page, page.getByText('Sending your reservation failed!'));
  faults.forEach(endFault => endFault());
  demo.blockChannels(false);
  await page.reload();
  await bookTomorrow(page, '16:00');
  await button(page, 'Send').click();
  const question = page.getByRole('alertdialog', { name: 'Your appointment is booked' });
  await expect(question).toContainText('Wednesday, 4 March, 10:30.');
  expect(demo.state.reservations).toHaveLength(1);
  await question.getByRole('button', { name: 'Yes' }).click();
  await expect.poll(() => demo.state.reservations).toHaveLength(2);
});

test('keeps the staff popup open while a price loads, because a late price would restore a canceled service', async ({
  page,
  demo,
}) => {
  await page.goto('/#/reservationSystem/reservation-catalog');
  await button(page, 'Barista lesson').click();
  const title = page.getByRole('heading', { name: 'Choose Artist' });
  await expect(title).toBeVisible();
  const back = staffPopup(page).getByRole('button', { name: 'Back' });
  await expect(back).toBeEnabled();
  const releasePrice = demo.nextRequest('calculateFinalPriceForCustomer', { delay: Infinity, times: Infinity });
  await page.getByRole('radio', { name: 'Mara' }).check();
  // Back is disabled, because a late price response would put the cancelled service back in the cart.
  await expect(back).toBeDisabled();
  await page.keyboard.press('Escape');
  await expect(title).toBeVisible();
  releasePrice();
  await expect(page.getByText('Cost: 35.00€')).toBeVisible();
  await back.click();
  await expect(title).toBeHidden();
  await page.clock.runFor(2000);
  await expect(title).toBeHidden();
});

test('keeps the chosen day and hour, even if new store data from a price response re-renders the hours', async ({
  page,
  demo,
}) => {
  const storeUpdatedAttributes = { store_name_quenvo: { en: 'Coffee school, Pangrati' } };
  await page.route('**/calculateFinalPriceForCustomer', async route => {
    const response = await route.fetch();
    await route.fulfill({ response, json: { ...(await response.json()), storeUpdatedAttributes } });
  });
  const releasePrice = demo.nextRequest('calculateFinalPriceForCustomer', { delay: Infinity, times: Infinity });
  await chooseStaff(page);
  await button(page, /Tomorrow/).click();
  await hour(page, '16:00').check();
  releasePrice();
  await expect(dayPopup(page).getByRole('heading', { name: 'Coffee school, Pangrati' })).toBeVisible();
  await expect(button(page, /Tomorrow/)).toHaveAttribute('aria-pressed', 'true');
  await expect(hour(page, '16:00')).toBeChecked();
});

test.describe('with online payment', () => {
  test.use({ localStorage: { store_id: 'orlinda-cafe', selectedPaymentMethodID: '"viva"' } });

  const payLaterButton = (page: Page) => button(page, 'ONLINE PAYMENT');

  async function goToBank(page: Page) {
    await expect(page.getByRole('dialog', { name: 'PAY FOR THE RESERVATION ONLINE' })).toBeVisible();
    await page.getByText('I accept the payment terms').click();
    const openedPage = page.context().waitForEvent('page');
    await button(page, /PAY ONLINE/).click();
    return openedPage;
  }

  /** Makes a booking whose payment the bank declines. */
  async function bookWithDeclinedPayment(page: Page) {
    await bookTomorrow(page);
    await button(page, 'CONTINUE').click();
    const bank = await goToBank(page);
    await button(bank, 'Decline').click();
    await expect(bank.getByText('declined')).toBeVisible();
    await page.reload();
    await expect(bookingCard(page)).toContainText('Payment pending');
  }

  test('lets customers pay later from the list of appointments after a declined payment', async ({ page, demo }) => {
    await bookWithDeclinedPayment(page);
    expect(demo.state.reservations).toMatchObject([{ table_id: 'mara', res_status: 'pendingPayment' }]);
    await payLaterButton(page).click();
    await button(page, 'Card online Viva').click();
    const bank = await goToBank(page);
    await expect(bookingCard(page)).toContainText('Your payment is under way');
    await button(bank, 'Pay').click();
    await expect(page.getByText('Navigating to safe bank')).toBeHidden();
    await expect(bookingCard(page)).not.toContainText('Payment pending');
    expect(demo.state.orders).toMatchObject([{ status: 'pending', reservation_id: '5001' }]);
    const stores = groups['orlinda'].stores.map(store => ({ ...store, vl_kiosk_app_active: true }));
    demo.nextRequest('stores.json', { response: stores });
    await page.reload();
    await bookingCard(page).click();
    await expect(page.getByText(demo.state.reservations[0].kiosk_one_time_password!)).toBeVisible();
    await expect(kioskPaymentText(page), 'nothing is left to pay').toBeHidden();
  });

  test('lets customers pay at the store after a declined payment, even without a WebSocket connection', async ({
    page,
    demo,
  }) => {
    await bookWithDeclinedPayment(page);
    demo.blockChannels();
    await payLaterButton(page).click();
    await button(page, 'Pay at store').click();
    await button(page, 'Yes').click();
    await expect(bookingCard(page)).not.toContainText('Payment pending');
    expect(demo.state.orders).toMatchObject([{ status: 'pending', selectedPaymentMethodID: 'cash' }]);
  });

  test('shows that a booking was not paid in time, and later that it is canceled', async ({ page, demo }) => {
    await bookWithDeclinedPayment(page);
    await expect(payLaterButton(page)).toBeVisible();
    await page.clock.fastForward('40:00');
    await expect(payLaterButton(page)).toBeHidden();
    await expect(bookingCard(page)).toContainText('the store never got it');
    demo.changeOrder(demo.state.orders[0], { status: 'canceled' });
    await expect(bookingCard(page)).toBeHidden();
    await button(page, 'Completed').click();
    await expect(bookingCard(page)).toContainText('Canceled reservation');
  });

  test('skips the page of the bank if a coupon makes the booking free', async ({ page, demo }) => {
    const coupon = { description: 'Lesson on us', product_id: 'barista-lesson', status: 'active' } as const;
    demo.state.coupons.set(eleni, [{ ...coupon, timestamp: 1 }]);
    await chooseStaff(page);
    await button(page, /Tomorrow/).click();
    await hour(page, '10:30').check();
    await continueButton(dayPopup(page)).click();
    await expect(() => page.getByRole('checkbox', { name: 'Lesson on us' }).check()).toPass();
    await expect(page.locator('app-cart-prices .total dd')).toHaveText('0.00€');
    await button(page, 'Submit Appointment').click();
    await button(page, 'Send').click();
    await expect(page.getByText('Would you like to schedule another appointment?')).toBeVisible();
    expect(demo.state.reservations).toMatchObject([{ table_id: 'mara', res_status: 'pending' }]);
  });
});

test('shows immediately that the store has canceled an appointment', async ({ page, demo }) => {
  await bookTomorrow(page);
  await button(page, 'Send').click();
  await button(page, 'No').click();
  await bookingCard(page).click();
  await expect(button(page, 'Edit Appointment')).toBeVisible();
  demo.changeReservation(demo.state.reservations[0], { res_status: 'canceled' });
  await expect(page.getByText('Canceled reservation')).toBeVisible();
  await expect(button(page, 'Edit Appointment')).toBeHidden();
});

test('cancels an appointment at a store that is no longer listed, and reactivates its coupon, even without a WebSocket', async ({
  page,
  demo,
}) => {
  const coupon = { timestamp: 1, status: 'used', order_id: '1001', discountType: 'fixed', discount: 5 } as const;
  demo.state.coupons.set(eleni, [coupon]);
  await bookTomorrow(page);
  await button(page, 'Send').click();
  await button(page, 'No').click();
  const otherStores = groups['orlinda'].stores.filter(({ store_id }) => store_id !== 'orlinda-cafe');
  demo.nextRequest('stores.json', { response: otherStores });
  await page.reload();
  demo.blockChannels();
  await bookingCard(page).click();
  await button(page, 'Edit Appointment').click();
  const cancelAppointment = async () => {
    await button(page, 'Cancel Appointment').click();
    await button(page, 'Yes').click();
  };
  // Searches the dialog only, because the notice about the lost connection has an OK button, too.
  const okButton = page.getByRole('alertdialog').getByRole('button', { name: 'OK' });
  demo.nextRequest('quenvo-handle-reservation', { fail: 503 });
  await cancelAppointment();
  await expect(page.getByText('There is a connection issue')).toBeVisible();
  await okButton.click();
  demo.nextRequest('quenvo-handle-reservation', { loseResponse: true });
  await cancelAppointment();
  await expect(page.getByText('Reservation successfully cancelled')).toBeVisible();
  await okButton.click();
  await expect(page.getByText('There are no active reservations!')).toBeVisible();
  await button(page, 'Completed').click();
  await expect(bookingCard(page)).toContainText('Barista lesson');
  await expect(bookingCard(page)).toContainText('Canceled reservation');
  expect(demo.state.coupons.get(eleni), 'the coupon can be used again').toMatchObject([{ status: 'active' }]);
});

test("opens the services of the appointment's store to reschedule it, after the customer has viewed another store", async ({
  page,
  demo,
}) => {
  const { customer_id } = demo.customers.get(eleni)!;
  const date = demo.now() + 3_600_000;
  demo.state.reservations.push({
    res_id: '1',
    store_id: 'orlinda-cellar',
    customer_id,
    date,
    dateEnd: date,
    updated_timestamp: 0,
  });
  await page.goto(appointmentsPath);
  await bookingCard(page).click();
  await button(page, 'Edit Appointment').click();
  await button(page, 'Cancel & Reschedule').click();
  await button(page, 'Yes').click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click();
  await expect(button(page, 'Five wines')).toBeVisible();
});

test('selects the first day that has a free hour', async ({ page, demo }) => {
  bookForAnotherCustomer(demo, '10:00', '20:00');
  demo.setTime('2026-03-03T21:00+02:00');
  await page.clock.setSystemTime(demo.now());
  await chooseStaff(page);
  await expect(button(page, '05/03 Thu')).toHaveAttribute('aria-pressed', 'true');
  await expect(hour(page, '10:30')).toBeEnabled();
});

test('does not show appointments of the former customer after another one has signed in', async ({ page, demo }) => {
  await bookTomorrow(page);
  await button(page, 'Send').click();
  await button(page, 'No').click();
  await expect(bookingCard(page)).toBeVisible();
  demo.nextRequest('quenvo-fetch-reservations', { fail: 503, times: 9 });
  await page.evaluate(token => (localStorage['qv_token'] = token), demo.signIn('6911111111'));
  await page.goto(appointmentsPath);
  await page.reload();
  await expect(page.getByText('There is a connection issue')).toBeVisible();
  await expect(bookingCard(page)).toBeHidden();
});
