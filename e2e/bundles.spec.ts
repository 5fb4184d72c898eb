import type { Locator, Page } from '@playwright/test';
import type { ProductFile } from '../demo/catalog';
import { groups } from '../demo/data/groups';
import { expect, test } from './fixture';

const popup = (page: Page, name: string) =>
  page.locator('ion-modal', { has: page.getByRole('dialog', { name, exact: true }) });
const addButton = (details: Locator) => details.locator('app-details-footer ion-button', { hasText: /ADD|UPDATE/ });
const cartLine = (page: Page, name: string) =>
  page.locator('app-side-cart app-cart-list-product-item', { hasText: name });
/** Button that selects a product for a part of the set menu, such as the drink. */
const selectButton = (details: Locator, name: string) => details.getByRole('heading', { name }).getByRole('button');
const selectedProduct = (details: Locator, name: string) =>
  details.locator('app-bundle-product-item', { hasText: name });

async function openSetMenu(page: Page, name = 'Menu for one') {
  await page.goto('/#/catalog');
  await page.getByRole('button', { name, exact: true }).first().click();
  return popup(page, name);
}

test('composes a set menu from products, and opens it from the cart with the same choices', async ({ page, demo }) => {
  const menu = await openSetMenu(page);
  await expect(addButton(menu)).toHaveText(/9\.90€/);

  demo.nextRequest('quenvo-fetch-option-bundle-choice-products', { fail: 500, times: 3 });
  await selectButton(menu, 'The main').click();
  await page.getByRole('alertdialog').getByText('There is a connection issue').waitFor();
  await page.getByRole('button', { name: 'OK' }).click();

  await selectButton(menu, 'The main').click();
  const mains = popup(page, 'The main');
  await expect(mains.getByRole('heading', { level: 3 })).toHaveText(['Wraps', 'Burgers']);
  await expect(mains.locator('app-bundle-radio-choice')).toHaveCount(10);
  await mains.getByRole('button', { name: 'Kebab pitta' }).click();

  const kebab = popup(page, 'Kebab pitta');
  await kebab.getByRole('button', { name: 'Close' }).click();
  await expect(kebab).toBeHidden();
  await expect(selectedProduct(menu, 'Kebab')).toBeHidden();

  // The list of products is still open, since the customer has closed the kebab without adding it.
  await mains.getByRole('button', { name: 'Kebab pitta' }).click();
  await kebab.getByRole('checkbox', { name: 'Onion' }).uncheck();
  await addButton(kebab).click();
  await expect(selectedProduct(menu, 'Kebab pitta')).toBeVisible();

  await addButton(menu).click();
  await expect(page.getByText('IS REQUIRED: The drink')).toBeVisible();
  const drinks = popup(page, 'The drink');
  await drinks.getByRole('button', { name: 'Cola 330 ml' }).click();
  await expect(selectedProduct(menu, 'Cola')).toBeVisible();
  await expect(drinks).toBeHidden();

  const fries = selectedProduct(menu, 'Hand-cut fries');
  await expect(fries).toContainText('2.50€');
  const selectedProducts = menu.locator('app-option-block.part');
  await expect(selectedProducts).toHaveCount(2);
  await fries.getByRole('button', { name: 'More' }).click({ clickCount: 2 });
  await expect(addButton(menu)).toHaveText(/14\.90€/);
  await expect(selectedProducts).toHaveCount(3);
  await fries.getByRole('button', { name: 'Less' }).click();
  await expect(addButton(menu)).toHaveText(/12\.40€/);
  await addButton(menu).click();
  await expect(menu).toBeHidden();

  const menuInCart = cartLine(page, 'Menu for one');
  await expect(menuInCart).toContainText('12.40€');
  await expect(menuInCart).toContainText('Onion');
  await expect(page.locator('app-side-cart')).toContainText('12.40');
  await menuInCart.getByRole('button', { name: 'Menu for one' }).click();
  await expect(addButton(menu)).toHaveText('UPDATE 12.40€');
  await expect(selectedProduct(menu, 'Cola')).toBeVisible();
  await selectedProduct(menu, 'Kebab').getByRole('button', { name: 'EDIT' }).click();
  await expect(kebab.getByRole('checkbox', { name: 'Onion' })).not.toBeChecked();
  await kebab.getByRole('checkbox', { name: 'Feta' }).check();
  await addButton(kebab).click();
  await expect(addButton(menu)).toHaveText('UPDATE 13.10€');

  await selectedProduct(menu, 'Cola').getByRole('button', { name: 'Delete' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete Product' }).click();
  await expect(menu.getByText('No choice')).toBeVisible();
});

test('shows pictures of a set menu and its products even if the catalog hides pictures', async ({ page, demo }) => {
  demo.nextRequest('groupapp.json', { response: { ...groups['pondic'].groupApp, disableCatalogPhoto: true } });
  const menu = await openSetMenu(page);
  await expect(page.locator('app-product-tile img')).toHaveCount(0);
  await expect(menu.locator('.picture img')).toBeVisible();
  await selectButton(menu, 'The drink').click();
  const cola = popup(page, 'The drink').locator('app-bundle-radio-choice', { hasText: 'Cola 330 ml' });
  await expect(cola.locator('img')).toBeVisible();
  await cola.click();
  await expect(selectedProduct(menu, 'Cola').locator('img')).toBeVisible();
});

test('puts the drink tapped last into a set menu, even if the drink tapped first arrives later', async ({
  page,
  demo,
}) => {
  const menu = await openSetMenu(page);
  await selectButton(menu, 'The drink').click();
  const drinks = popup(page, 'The drink');
  const releaseResponse = demo.nextRequest('cola.json', { delay: Infinity });
  await drinks.getByRole('button', { name: 'Cola 330 ml' }).click();
  await drinks.getByRole('button', { name: 'Peach iced tea' }).click();
  await expect(selectedProduct(menu, 'Peach iced tea')).toBeVisible();
  const colaResponse = page.waitForResponse('**/cola.json');
  releaseResponse();
  await colaResponse;
  await page.clock.runFor(1000);
  await expect(selectedProduct(menu, 'Peach iced tea')).toBeVisible();
});

test('removes a preselected product that is still loading if the customer opens another one instead', async ({
  page,
  demo,
}) => {
  await page.route('**/menu-for-one.json', async route => {
    const file: ProductFile = await (await route.fetch()).json();
    file.productDetails!.options![0].choices![0].is_preselected = true;
    await route.fulfill({ json: file });
  });
  const releaseResponse = demo.nextRequest('wrap-pork-gyros.json', { delay: Infinity });
  const menu = await openSetMenu(page);
  await menu.locator('app-details-footer').getByRole('button', { name: 'The main' }).click();
  await popup(page, 'The main').getByRole('button', { name: 'Kebab pitta' }).click();
  await popup(page, 'Kebab pitta').getByRole('button', { name: 'Close' }).click();
  releaseResponse();
  await popup(page, 'The main').getByRole('button', { name: 'Close' }).click();
  await expect(menu.locator('app-option-block').first()).toContainText('No choice');
  await expect(addButton(menu)).toBeEnabled();
});

test('lets the customer change a product of a set menu while its price is loading', async ({ page, demo }) => {
  const menu = await openSetMenu(page);
  await selectButton(menu, 'The main').click();
  await popup(page, 'The main').getByRole('button', { name: 'Kebab pitta' }).click();
  const kebab = popup(page, 'Kebab pitta');
  await addButton(kebab).click();
  await selectButton(menu, 'The drink').click();
  await popup(page, 'The drink').getByRole('button', { name: 'Cola 330 ml' }).click();
  await expect(selectedProduct(menu, 'Cola')).toBeVisible();

  demo.nextRequest('calculateFinalPrice', { delay: Infinity, times: Infinity });
  const requestsBefore = demo.requestsFor('calculateFinalPrice').length;
  await addButton(menu).click();
  await cartLine(page, 'Menu for one').getByRole('button', { name: 'Menu for one' }).click();
  await expect.poll(() => demo.requestsFor('calculateFinalPrice').length).toBeGreaterThan(requestsBefore);
  await selectedProduct(menu, 'Kebab').getByRole('button', { name: 'EDIT' }).click();
  await kebab.getByRole('checkbox', { name: 'Feta' }).check();
  await addButton(kebab).click();
  await addButton(menu).click();
  await expect(cartLine(page, 'Menu for one')).toContainText('Feta');
});

test('offers each optional part once before it adds the set menu', async ({ page }) => {
  await page.route('**/menu-for-one.json', async route => {
    const file: ProductFile = await (await route.fetch()).json();
    for (const option of file.productDetails!.options!.filter(({ bundle }) => bundle)) {
      Object.assign(option, { is_require: false, autoOpenOption: true });
      option.choices!.forEach(choice => (choice.is_preselected = false));
    }
    await route.fulfill({ json: file });
  });
  const menu = await openSetMenu(page);
  for (const part of ['The main', 'The drink', 'Hand-cut fries']) {
    await addButton(menu).click();
    await popup(page, part).getByRole('button', { name: 'Close' }).click();
    await expect(popup(page, part)).toBeHidden();
  }
  await addButton(menu).click();
  await expect(cartLine(page, 'Menu for one')).toContainText('9.90€');
});

test('composes a set menu from two smaller set menus and a dessert with options', async ({ page }) => {
  const menu = await openSetMenu(page, 'Menu for two');
  const innerMenu = popup(page, 'Menu for one');
  for (const name of ['The first menu', 'The second menu']) {
    await selectButton(menu, name).click();
    await selectButton(innerMenu, 'The main').click();
    await popup(page, 'The main').getByRole('button', { name: 'Kebab pitta' }).click();
    await addButton(popup(page, 'Kebab pitta')).click();
    await selectButton(innerMenu, 'The drink').click();
    await popup(page, 'The drink').getByRole('button', { name: 'Cola 330 ml' }).click();
    await expect(selectedProduct(innerMenu, 'Cola')).toBeVisible();
    if (name === 'The second menu')
      await selectedProduct(innerMenu, 'Hand-cut fries').getByRole('button', { name: 'More' }).click();
    await addButton(innerMenu).click();
    await expect(innerMenu).toBeHidden();
  }
  await expect(addButton(menu)).toHaveText(/21\.40€/);

  // This option adds an ice cream. The customer still has to choose its scoops, even if the tap on ADD comes before the
  // page is updated.
  await menu.getByRole('checkbox', { name: 'With a dessert' }).evaluate((checkbox: HTMLElement) => {
    checkbox.click();
    checkbox.closest('ion-modal')!.querySelector<HTMLElement>('app-details-footer ion-button')!.click();
  });
  await expect(selectedProduct(menu, 'Ice cream')).toContainText('YOU MUST MAKE A CHOICE');
  await addButton(menu).click();
  await expect(page.getByText('You need to choose in product: Ice cream, three scoops')).toBeVisible();
  const iceCream = popup(page, 'Ice cream, three scoops');
  await iceCream.getByRole('checkbox', { name: 'Dark chocolate' }).check();
  const more = iceCream.getByRole('group', { name: 'Dark chocolate' }).getByRole('button', { name: 'More' });
  for (const scoops of ['2', '3']) {
    await more.click();
    await expect(iceCream.getByRole('group', { name: 'Dark chocolate' })).toContainText(scoops);
  }
  await addButton(iceCream).click();
  await popup(page, 'Syrup').getByRole('button', { name: 'OK' }).click();
  await addButton(iceCream).click();
  await expect(iceCream).toBeHidden();
  await addButton(menu).click();
  await expect(menu).toBeHidden();

  const menuInCart = cartLine(page, 'Menu for two');
  await expect(menuInCart).toContainText('24.40€');
  await expect(page.locator('app-side-cart')).toContainText('24.40');
  await menuInCart.getByRole('button', { name: 'Menu for two' }).click();
  await expect(addButton(menu)).toHaveText('UPDATE 24.40€');
  await selectedProduct(menu, 'Menu for one').first().getByRole('button', { name: 'EDIT' }).click();
  await selectedProduct(innerMenu, 'Hand-cut fries').getByRole('button', { name: 'More' }).click();
  await addButton(innerMenu).click();
  await expect(addButton(menu)).toHaveText('UPDATE 26.90€');
});

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 }, hasTouch: true });

  test('composes a set menu by keyboard and by touch', async ({ page }) => {
    const menu = await openSetMenu(page);
    await selectButton(menu, 'The drink').press('Enter');
    await popup(page, 'The drink').getByRole('button', { name: 'Peach iced tea' }).press('Enter');
    await expect(selectedProduct(menu, 'Peach iced tea').getByRole('button').first()).toBeFocused();

    await selectButton(menu, 'The main').tap();
    await popup(page, 'The main').getByRole('button', { name: 'Double smash' }).tap();
    // On a phone, the options of the burger appear one at a time, as they do outside a set menu.
    const burger = popup(page, 'Double smash');
    for (let step = 0; step < 4; step++) await burger.getByRole('button', { name: 'NEXT' }).tap();
    await addButton(burger).tap();
    await expect(selectedProduct(menu, 'Double smash')).toBeVisible();
    await addButton(menu).tap();
    await expect(menu).toBeHidden();
  });
});

test('opens only one popup if the customer taps two products of a set menu before either has loaded', async ({
  page,
  demo,
}) => {
  await page.route('**/menu-for-two.json', async route => {
    const file: ProductFile = await (await route.fetch()).json();
    // Servers may send ids as numbers, too.
    Object.assign(file.productDetails!.options![1], { option_id: 2 });
    await route.fulfill({ json: file });
  });
  const menuForTwo = await openSetMenu(page, 'Menu for two');
  const releaseResponse = demo.nextRequest('menu-for-one.json', { delay: Infinity, times: Infinity });
  await selectButton(menuForTwo, 'The first menu').click();
  await selectButton(menuForTwo, 'The second menu').click();
  await expect(menuForTwo.locator('ion-spinner')).toHaveCount(2);
  releaseResponse();
  const innerMenu = popup(page, 'Menu for one');
  await innerMenu.first().getByRole('button', { name: 'Close' }).click();
  await expect(menuForTwo.locator('ion-spinner')).toHaveCount(0);
  await expect(innerMenu).toHaveCount(0);
  await expect(selectButton(menuForTwo, 'The second menu')).toBeVisible();
});
