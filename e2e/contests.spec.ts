import type { Page } from '@playwright/test';
import { sampleDraws } from '../demo/contests';
import { button, expect, runUntil, test } from './fixture';

const eleni = '6900000000';
const [runningRaffle, raffleWithOneGift, finishedRaffle] = [
  'Κάρβουνο και καφές',
  'Το μεγάλο τραπέζι',
  'Πίτσα για έναν χρόνο',
];
const raffleCard = (page: Page, title: string) => page.locator('app-loyalty-contest-item', { hasText: title });
const openRaffle = (page: Page, title: string) =>
  raffleCard(page, title).getByRole('button', { name: 'Info and entries' }).click();
const rafflePopup = (page: Page) => page.locator('app-contest-modal');
const closePopup = (page: Page) => page.getByRole('button', { name: 'Close' }).click();

test.describe('with raffle entries', () => {
  test.use({ signedInAs: eleni });
  test.beforeEach(({ demo }) => void demo.state.draws.set(eleni, sampleDraws(demo.now())));

  test('shows the entries of the opened raffle although the response for another one arrives late', async ({
    page,
    demo,
  }) => {
    await page.goto('/#/contests');
    await expect(page.locator('app-loyalty-contest-item h2')).toHaveText([
      runningRaffle,
      raffleWithOneGift,
      finishedRaffle,
    ]);
    const entriesButton = raffleCard(page, runningRaffle).getByRole('button', { name: 'My entries' });
    await expect(entriesButton).toContainText('6');

    const releaseResponse = demo.nextRequest('quenvo-fetch-customer-draws', { delay: Infinity });
    await openRaffle(page, finishedRaffle);
    await expect(rafflePopup(page)).toContainText(finishedRaffle);
    await closePopup(page);
    await entriesButton.click();
    await expect(rafflePopup(page).locator('article')).toHaveText([
      /From order: #1003/,
      /From points.*Old points: 85 \| New points: 45/s,
      /From order: #1002\s+\(B12\).*Canceled/s,
    ]);
    const lateResponse = page.waitForResponse(/fetch-customer-draws/);
    releaseResponse();
    await lateResponse;
    await expect(rafflePopup(page).locator('article')).toHaveCount(3);
    await closePopup(page);

    await openRaffle(page, finishedRaffle);
    await expect(rafflePopup(page)).toContainText('you have a winning number: #0107');
    await expect(rafflePopup(page)).toContainText('You have an alternate number: #0318');
    await expect(rafflePopup(page).locator('li')).toHaveText(['#0107', '#0318', '#0245']);
    await closePopup(page);
    await expect(entriesButton).toContainText('6');
  });

  test('adds raffle entries with each completed order', async ({ page, demo }) => {
    const order = demo.addOrder(eleni, { status: 'processing', lines: { 'pizza-margherita': 2 } });
    demo.changeOrder(order, { status: 'complete' });
    await page.goto('/#/contests');
    await expect(raffleCard(page, runningRaffle).getByRole('button', { name: 'My entries' })).toContainText('10');
  });

  test('reloads the raffle entries after a failed request', async ({ page, demo }) => {
    await page.goto('/#/contests');
    await expect(raffleCard(page, runningRaffle).getByRole('button', { name: 'My entries' })).toBeVisible();
    const endFault = demo.nextRequest('quenvo-fetch-customer-draws', { fail: 500, times: Infinity });
    await openRaffle(page, runningRaffle);
    await expect(rafflePopup(page)).toContainText('There is a connection issue');
    endFault();
    await rafflePopup(page).getByRole('button', { name: 'Refresh' }).click();
    await expect(rafflePopup(page)).toContainText('From order: #1003');
  });

  test('shows no error of the raffles page after the customer has left it', async ({ page, demo }) => {
    demo.nextRequest('quenvo-fetch-contests', { delay: Infinity });
    await page.goto('/#/contests');
    await expect.poll(() => demo.requestsFor('quenvo-fetch-contests').length).toBe(1);
    const failedRequest = page.waitForEvent('requestfailed', request => request.url().includes('fetch-contests'));
    await page.goto('/#/account-settings');
    await page.clock.runFor(11_000);
    await failedRequest;
    await button(page, 'Request delete account').click({ timeout: 30_000 });
    await expect(page.getByText('Are you sure you want to request deletion')).toBeVisible();
    // An error of the raffles page would be a second alert.
    await expect(page.getByRole('alertdialog')).toHaveCount(1);
  });
});

test('shows guests the winners of a raffle, with masked phone numbers', async ({ page, demo }) => {
  demo.nextRequest('quenvo-fetch-contests', { fail: 500 });
  await page.goto('/#/contests');
  const response = page.waitForResponse(/fetch-contests/);
  await page.getByRole('button', { name: 'Refresh' }).click();
  expect(await (await response).text()).not.toContain('6912345678');

  await raffleCard(page, finishedRaffle).getByRole('button', { name: 'Winners' }).click();
  const winners = page.locator('app-contest-winners-modal li');
  await expect(winners).toHaveText([/#0107.*69\*{6}78/s, /#0231.*69\*{6}21/s]);
  await closePopup(page);

  await raffleCard(page, runningRaffle).getByRole('button', { name: "Contest's gifts" }).click();
  await expect(page.locator('app-loyalty-contest-gifts article')).toHaveCount(3);
  await closePopup(page);
  await raffleCard(page, raffleWithOneGift).getByRole('button', { name: "Contest's gifts" }).click();
  await expect(page.locator('app-loyalty-contest-gifts article')).toHaveText(/Τραπέζι για δέκα/);
  await closePopup(page);

  await openRaffle(page, runningRaffle);
  await expect(rafflePopup(page)).toContainText('Log in to view your entries');
  expect(demo.requestsFor('quenvo-fetch-customer-draws')).toHaveLength(0);
});

test.describe('with a winning entry on a desktop', () => {
  test.use({
    signedInAs: eleni,
    localStorage: { migration_modal_shown: '1' },
    viewport: { width: 1440, height: 900 },
  });

  test('congratulates a raffle winner once, in the middle of the window', async ({ page, demo }) => {
    demo.setGroup('zelmira');
    demo.state.draws.set(eleni, sampleDraws(demo.now()));
    await page.goto('/#/loyaltySystem/loyalty-home');
    const congratulations = page.getByRole('heading', { name: 'Congratulations, you have just won' });
    await expect(congratulations).toBeVisible();
    const { x, width } = (await congratulations.boundingBox())!;
    expect(x + width / 2).toBeCloseTo(720, -1);
    await button(page, 'OKEY').click();
    await expect(congratulations).toHaveCount(0);

    await page.reload();
    await expect(button(page, 'Member card')).toBeVisible();
    await page.clock.runFor(3000);
    await expect(congratulations).toHaveCount(0);
  });
});

test.describe('in the loyalty app', () => {
  test.use({ signedInAs: '6911111111' });

  test.describe('with the member card open', () => {
    test.use({ localStorage: { migration_modal_shown: '1' } });

    test('asks for the name of the customer only after the member card is closed', async ({ page, demo }) => {
      demo.setGroup('zelmira');
      await page.goto('/#/loyaltySystem/loyalty-home');
      await page.getByRole('button', { name: 'Member card' }).first().click();
      const memberCard = page.locator('app-qrcard-modal');
      await expect(memberCard).toContainText('Member number');
      await page.clock.runFor(3000);
      await expect(page.getByRole('alertdialog')).toHaveCount(0);
      await memberCard.getByRole('button', { name: 'Close' }).click();
      await runUntil(page, page.getByRole('alertdialog').getByRole('button', { name: 'Continue' }));
    });
  });

  test('requires the name and the accepted terms to take part in a raffle', async ({ page, demo }) => {
    demo.setGroup('zelmira');
    await page.goto('/#/loyaltySystem/loyalty-contests');
    await expect(raffleCard(page, runningRaffle)).toBeVisible();
    await page.getByRole('button', { name: 'Continue' }).click();
    const entryForm = page.locator('app-account-info-for-contest-modal');
    await entryForm.getByLabel('First name').fill('Nikos');
    await entryForm.getByRole('button', { name: 'Save' }).click();
    await expect(entryForm).toContainText('The last name can’t be empty');
    await expect(entryForm).toContainText('You must accept the terms');
    await entryForm.getByLabel('Last name').fill('Ioannou');
    await entryForm.getByRole('checkbox', { name: 'Accept the terms of the raffle' }).click();
    await entryForm.getByRole('button', { name: 'Save' }).click();
    await expect(entryForm).toHaveCount(0);
    expect(demo.customers.get('6911111111')).toMatchObject({
      firstName: 'Nikos',
      lastName: 'Ioannou',
      alertExpirationPoints: { email: true, push: false },
    });
  });

  test.describe('on a small phone in German', () => {
    test.use({ viewport: { width: 320, height: 568 }, localStorage: { default_language: '"de"' } });

    test('shows the link to the terms of the raffle without scrolling', async ({ page, demo }) => {
      demo.setGroup('zelmira');
      await page.goto('/#/loyaltySystem/loyalty-contests');
      await button(page, 'Weiter').click();
      await button(page, 'Speichern').click();
      await expect(page.locator('app-account-info-for-contest-modal')).toContainText('Bitte akzeptieren Sie die');
      await expect(button(page, 'Teilnahmebedingungen')).toBeInViewport({ ratio: 0.5 });
    });
  });

  test.describe('on a phone in landscape', () => {
    test.use({ viewport: { width: 844, height: 390 }, hasTouch: true });

    test('scrolls to the error message when Save is tapped in the form for raffles', async ({ page, demo }) => {
      demo.setGroup('zelmira');
      await page.goto('/#/loyaltySystem/loyalty-contests');
      await page.getByRole('button', { name: 'Continue' }).tap();
      const entryForm = page.locator('app-account-info-for-contest-modal');
      await entryForm.getByLabel('First name').fill('Nikos');
      await entryForm.getByLabel('Last name').fill('Ioannou');
      await entryForm.getByRole('button', { name: 'Save' }).tap();
      await expect(entryForm.getByText('You must accept the terms')).toBeInViewport({ ratio: 1 });
      await entryForm.getByRole('checkbox', { name: 'Accept the terms of the raffle' }).tap();
      await entryForm.getByRole('button', { name: 'Save' }).tap();
      await expect(entryForm).toHaveCount(0);
      expect(demo.customers.get('6911111111')).toMatchObject({ firstName: 'Nikos', lastName: 'Ioannou' });
    });
  });
});

test('loads the raffles even if a parameter of the URL contains "loyalty"', async ({ page }) => {
  await page.goto('/#/contests?utm_campaign=loyalty');
  await expect(page.getByText("Contest's gifts").first()).toBeVisible();
});
