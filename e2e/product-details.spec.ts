import type { Locator, Page } from '@playwright/test';
import type { ProductFile } from '../demo/catalog';
import { expect, secondTapHits, signIn, test } from './fixture';

const popup = (page: Page, name: string) =>
  page.locator('ion-modal', { has: page.getByRole('dialog', { name, exact: true }) });
const openProduct = async (page: Page, name: string): Promise<Locator> => {
  await page.goto('/#/catalog');
  await page.getByRole('button', { name, exact: true }).first().click();
  return popup(page, name);
};
const addButton = (details: Locator) => details.locator('ion-button', { hasText: /^ ?(ADD|UPDATE)/ });
/** Returns lines of the cart beside the catalog, filtered by name and total. */
const cartLines = (page: Page, name = '', total = '') =>
  page.locator('app-side-cart app-cart-list-product-item').filter({ hasText: name }).filter({ hasText: total });
const moreButton = (details: Locator, choice: string) =>
  details.getByRole('group', { name: choice }).getByRole('button', { name: 'More' });

test.describe('for a coffee', () => {
  test.use({ localStorage: { store_id: 'pondic-cafe' } });

  test('shows the product picture in full screen and closes it on a tap', async ({ page }) => {
    const details = await openProduct(page, 'Freddo espresso');
    await details.getByRole('button', { name: 'Freddo espresso' }).press('Space');
    const picture = page.locator('app-fullscreen-image-popup');
    await picture.locator('img').click();
    await expect(picture).toBeHidden();
    await expect(addButton(details)).toBeVisible();
  });

  test('adds the coffee with its options to the cart, edits it there and removes it', async ({ page }) => {
    const details = await openProduct(page, 'Freddo espresso');
    await expect(addButton(details)).toHaveText(/2\.50€/);

    await addButton(details).click();
    await expect(page.getByText('IS REQUIRED: Size')).toBeVisible();
    const sizePopup = popup(page, 'Size');
    await sizePopup.getByRole('radio', { name: 'Large' }).click();
    await expect(sizePopup).toBeHidden();
    await expect(addButton(details)).toHaveText(/3\.00€/);

    const sugarChoices = details.getByRole('radiogroup', { name: 'Which sugar?' });
    await expect(sugarChoices).toBeHidden();
    await details.getByRole('radio', { name: 'Medium' }).check();
    await sugarChoices.getByRole('radio', { name: 'Stevia' }).check();
    await expect(addButton(details)).toHaveText(/3\.10€/);

    await details.getByRole('button', { name: 'Extras, two are free' }).click();
    const extrasPopup = popup(page, 'Extras, two are free');
    await extrasPopup.getByRole('checkbox', { name: 'Extra shot' }).check();
    await extrasPopup.getByRole('checkbox', { name: 'Cinnamon syrup' }).check();
    await moreButton(extrasPopup, 'Extra shot').click();
    await expect(extrasPopup.getByText('FREE CHOICES: (2 / 2)')).toBeVisible();
    await extrasPopup.getByRole('button', { name: 'OK' }).click();
    await expect(addButton(details)).toHaveText(/4\.10€/);

    await details.getByLabel('Comments').fill('No straw');
    await details.getByRole('button', { name: 'More' }).click();
    await addButton(details).click();
    await expect(details).toBeHidden();

    await cartLines(page, 'Freddo espresso', '8.20€').getByRole('button', { name: 'Freddo espresso' }).click();
    await expect(addButton(details)).toHaveText('UPDATE 8.20€');
    await expect(details.getByLabel('Comments')).toHaveValue('No straw');
    await expect(details.getByText('2 x Extra shot')).toBeVisible();
    await details.getByRole('radio', { name: 'None' }).check();
    await addButton(details).click();
    await cartLines(page, 'Freddo espresso', '8.00€').getByRole('button', { name: 'Freddo espresso' }).click();

    await details.getByRole('button', { name: 'Less' }).click();
    await details.getByRole('button', { name: 'Less' }).click();
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect(cartLines(page)).toHaveCount(0);
  });
});

test('enables and requires an option only after the customer has made the choice on which it depends', async ({
  page,
}) => {
  const details = await openProduct(page, 'Pizza Special');
  const halves = details.getByRole('group', { name: 'Which two?' });
  const optionBlock = details.locator('app-option-block', { hasText: 'Which two?' });
  await expect(halves.getByRole('checkbox', { name: 'Greek' })).toBeDisabled();
  await expect(optionBlock).toContainText('FIRST SELECT OPTION: Family, half and half');
  await expect(optionBlock).not.toContainText('CHOICES REQUIRED');
  await optionBlock.getByText('Greek').dispatchEvent('click');
  await expect(page.locator('ion-toast')).toContainText('FIRST SELECT OPTION: Family, half and half');
  await details.getByRole('radio', { name: 'half and half' }).check();
  await expect(addButton(details)).toHaveText(/19\.50€/);

  await addButton(details).click();
  await expect(page.getByText('IS REQUIRED: Which two?')).toBeVisible();
  await expect(optionBlock).toHaveCSS('background-color', 'rgb(255, 214, 214)');
  await expect(optionBlock).toBeInViewport();
  await expect(halves.getByRole('checkbox').first()).toBeFocused();
  await details.getByRole('button', { name: 'Which two?' }).press('Enter');
  await expect(halves.getByRole('checkbox').first()).toBeFocused();

  await halves.getByRole('checkbox', { name: 'Greek' }).check();
  await halves.getByRole('checkbox', { name: 'Margherita' }).check();
  await expect(optionBlock).not.toHaveCSS('background-color', 'rgb(255, 214, 214)');
  await halves.getByRole('checkbox', { name: 'Diavola' }).check();
  await expect(optionBlock.getByText('REQUIRED NUMBER OF CHOICES: 2')).toBeVisible();
  await expect(optionBlock).toContainText('(3 / 2)');
  await expect(details.locator('app-details-footer')).toContainText('Too many: Which two?');
  await halves.getByRole('checkbox', { name: 'Margherita' }).uncheck();
  await expect(addButton(details)).toHaveText(/21\.10€/);
  await addButton(details).click();
  await expect(cartLines(page, 'Pizza Special', '21.10€')).toBeVisible();
});

test('accepts typed quantities of choices up to their maximum', async ({ page }) => {
  const details = await openProduct(page, 'Party platter');
  const typeQuantity = async (name: string, quantity: string) => {
    await details.locator('app-choice-row', { hasText: name }).getByRole('button', { name: 'Type a quantity' }).click();
    const dialog = page.getByRole('alertdialog', { name });
    await expect(dialog.getByRole('spinbutton')).toBeFocused();
    await page.keyboard.type(quantity);
    await dialog.getByRole('button', { name: 'OK' }).click();
  };
  await details.getByRole('checkbox', { name: 'Little patties' }).check();
  await typeQuantity('Little patties', '12');
  await expect(addButton(details)).toHaveText(/33\.40€/);
  await details.getByRole('checkbox', { name: 'Wings' }).check();
  await typeQuantity('Wings', '5');
  await page.getByText('MAXIMUM QUANTITY ALLOWED: 4').waitFor();
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(addButton(details)).toHaveText(/34\.40€/);
});

test('shows the total weight of choices sold by weight', async ({ page }) => {
  const details = await openProduct(page, 'Mixed grill by weight');
  await addButton(details).click();
  await expect(page.getByText('You have to fill the choice!')).toBeVisible();
  await details.getByRole('checkbox', { name: 'Pork belly' }).check();
  await details.getByRole('checkbox', { name: 'Lamb chops' }).check();
  await moreButton(details, 'Pork belly').click();
  await expect(details.getByText('Total: 0.75 kg')).toBeVisible();
  await expect(addButton(details)).toHaveText(/14\.50€/);
});

test('leads to the choices, not to a text field before them, if the product needs a choice', async ({ page }) => {
  await page.route('**/mixed-grill.json', async route => {
    const file: ProductFile = await (await route.fetch()).json();
    const available = { activeTotal: true, availableTotal: true };
    file.productDetails!.options!.unshift({
      ...available,
      option_id: 'name',
      type: 'field',
      title: 'Name',
      choices: [],
    });
    await route.fulfill({ json: file });
  });
  const details = await openProduct(page, 'Mixed grill by weight');
  await addButton(details).click();
  await expect(details.getByRole('checkbox', { name: 'Pork belly' })).toBeFocused();
});

test('shows an option that the customer has not opened before it adds the product, but requires no choice', async ({
  page,
}) => {
  const details = await openProduct(page, 'Ice cream, three scoops');
  await details.getByRole('checkbox', { name: 'Strawberry' }).check();
  for (let i = 0; i < 2; i++) await moreButton(details, 'Strawberry').click();
  await addButton(details).click();
  await popup(page, 'Syrup').getByRole('button', { name: 'OK' }).click();
  await addButton(details).click();
  await expect(cartLines(page, 'Ice cream')).toBeVisible();

  const secondDetails = await openProduct(page, 'Ice cream, three scoops');
  await secondDetails.getByRole('checkbox', { name: 'Strawberry' }).check();
  for (let i = 0; i < 2; i++) await moreButton(secondDetails, 'Strawberry').click();
  await secondDetails.getByRole('button', { name: 'Syrup' }).click();
  await popup(page, 'Syrup').getByRole('checkbox').first().check();
  await popup(page, 'Syrup').getByRole('button', { name: 'OK' }).click();
  await addButton(secondDetails).click();
  await expect(cartLines(page, 'Ice cream')).toHaveCount(2);
});

test('ignores the second tap of a double tap on a product, a choice or ADD', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await page.goto('/#/catalog');
  const hitsOption = secondTapHits(page, 'app-product-details', 'Present');
  await page.getByRole('button', { name: 'Pizza Margherita', exact: true }).first().click();
  expect(await hitsOption).toBe(false);
  const details = popup(page, 'Pizza Margherita');
  await details.getByRole('radio', { name: 'Family, 50 cm' }).click();
  await details.getByRole('radio', { name: 'Stuffed crust' }).dblclick({ delay: 60 });
  await expect(details.getByRole('radiogroup', { name: 'Crust filling' })).toBeVisible();

  const hitsProduct = secondTapHits(page, 'app-product-tile', 'Dismiss');
  await addButton(details).click();
  expect(await hitsProduct).toBe(false);
  await expect(page.locator('app-cart-icon')).toContainText('1');
});

test('shows a notice instead of opening an option that is for take-away only', async ({ page }) => {
  const details = await openProduct(page, 'Galaktoboureko');
  await details.getByRole('button', { name: 'Gift box' }).press('Enter');
  await expect(page.locator('ion-toast')).toContainText('Option is available only for pickup!');
  await expect(popup(page, 'Gift box')).toBeHidden();
});

test('shows choices with short names in more columns in wider windows', async ({ page }) => {
  const wrapDetails = await openProduct(page, 'Pork gyros pitta');
  const checkboxTops = () =>
    wrapDetails.getByRole('checkbox').evaluateAll(all => all.map(checkbox => checkbox.getBoundingClientRect().top));
  for (const [width, columns] of [
    [390, 1],
    [410, 2],
    [1440, 3],
  ]) {
    await page.setViewportSize({ width, height: 900 });
    await expect
      .poll(async () => (await checkboxTops()).filter((top, _, [first]) => top === first).length)
      .toBe(columns);
  }
});

test('shows choices with quantities and pictures in one column, although the option wants several', async ({
  page,
}) => {
  await page.setViewportSize({ width: 430, height: 900 });
  const platterDetails = await openProduct(page, 'Party platter');
  for (const name of ['Little sausages', 'Wings']) {
    const row = platterDetails.locator('app-choice-row', { hasText: name });
    const height = await row.evaluate(({ clientHeight }) => clientHeight);
    await row.getByRole('checkbox').check();
    await expect(moreButton(platterDetails, name)).toBeInViewport({ ratio: 1 });
    // A higher row would move the next choice away under the finger.
    expect(await row.evaluate(({ clientHeight }) => clientHeight)).toBe(height);
  }
});

test('enables a text field only while its option is selected, and orders the text', async ({ page }) => {
  const details = await openProduct(page, 'Chocolate soufflé');
  const textField = details.getByLabel('The dedication');
  const checkbox = details.getByRole('checkbox', { name: 'With a dedication' });
  await expect(textField).toBeDisabled();
  await expect(textField).toHaveAttribute('placeholder', 'FIRST SELECT OPTION: With a dedication');
  await checkbox.check();
  await textField.fill('For Eleni');
  await checkbox.uncheck();
  await expect(textField).toHaveValue('');
  await checkbox.check();
  await addButton(details).click();
  await cartLines(page).getByRole('button', { name: 'More Details' }).click();
  await expect(cartLines(page)).toContainText('For Eleni');
  await expect(cartLines(page)).not.toContainText('YOU MUST MAKE A CHOICE');
});

test('selects choices by keyboard', async ({ page }) => {
  const details = await openProduct(page, 'Carbonara');
  const pastaButton = details.getByRole('heading', { name: 'Pasta' }).getByRole('button');
  const pastaPopup = popup(page, 'Pasta');
  const choice = (name: string) => pastaPopup.getByRole('radio', { name });
  await pastaButton.press('Enter');
  await choice('Spaghetti').press('ArrowDown');
  await choice('Penne').press('ArrowDown');
  await expect(choice('Fresh tagliatelle')).toBeChecked();
  await expect(choice('Fresh tagliatelle')).toHaveAccessibleDescription('+1.50€');
  await choice('Fresh tagliatelle').press('Space');
  await expect(pastaPopup).toBeHidden();
  await expect(addButton(details)).toHaveText(/9\.50€/);

  await pastaButton.press('Enter');
  await choice('Fresh tagliatelle').press('Space');
  await expect(pastaPopup).toBeHidden();
  await expect(addButton(details)).toHaveText(/9\.50€/);

  await pastaButton.press('Enter');
  await choice('Penne').press('Enter');
  await expect(pastaPopup).toBeHidden();
  const cheeseCheckbox = details.getByRole('checkbox', { name: 'Grated on top' });
  await cheeseCheckbox.press('Enter');
  await expect(addButton(details)).toHaveText(/8\.80€/);
  await cheeseCheckbox.press('Tab');
  await expect(cheeseCheckbox).not.toBeFocused();

  // Clicks twice before the popup has closed.
  await addButton(details).evaluate((button: HTMLElement) => [1, 2].forEach(() => button.click()));
  await expect(page.getByRole('status').filter({ hasText: 'Added to your cart: Carbonara' })).toBeAttached();
  await expect(details).toBeHidden();
  await expect(cartLines(page, 'Carbonara')).toHaveCount(1);
});

test('does not add more of a product than its maximum quantity', async ({ page }) => {
  const details = await openProduct(page, 'One-euro skewer');
  const increaseButton = details.getByRole('button', { name: 'More' });
  for (let i = 0; i < 4; i++) await increaseButton.click();
  await addButton(details).click();
  await openProduct(page, 'One-euro skewer');
  await addButton(details).click();
  await expect(page.getByText('The product has max quantity: 5')).toBeVisible();
});

test('offers to reload a product that failed to load', async ({ page, demo }) => {
  const endFailure = demo.nextRequest('pizza-special.json', { fail: 500, times: Infinity });
  const details = await openProduct(page, 'Pizza Special');
  await page.getByRole('alertdialog').getByText('There is a connection issue').waitFor();
  await page.getByRole('button', { name: 'OK' }).click();
  endFailure();
  await page.getByRole('button', { name: 'Refresh' }).click();
  await expect(addButton(details)).toHaveText(/12\.50€/);
});

test('loads the catalog only once when the customer edits a product in the cart twice', async ({ page, demo }) => {
  const details = await openProduct(page, 'Carbonara');
  await addButton(details).click();
  await expect(details).toBeHidden();
  const endFailure = demo.nextRequest('catalog.json', { fail: 500, times: Infinity });
  await page.goto('/#/cart');
  await page.reload();
  await page.getByRole('button', { name: 'Carbonara EDIT' }).click();
  await page.getByRole('alertdialog').getByText('There is a connection issue').waitFor();
  await page.getByRole('button', { name: 'OK' }).click();
  endFailure();
  let catalogRequests = 0;
  page.on('request', request => (catalogRequests += Number(request.url().includes('catalog.json'))));
  await page.getByRole('button', { name: 'Refresh' }).click();
  await expect(addButton(details)).toHaveText(/8\.00€/);
  await details.getByRole('button', { name: 'Close' }).click();
  await expect(details).toBeHidden();
  await page.getByRole('button', { name: 'Carbonara EDIT' }).click();
  await expect(addButton(details)).toHaveText(/8\.00€/);
  expect(catalogRequests).toBe(1);
});

test.describe('for a signed-in customer', () => {
  test.use({ signedInAs: '6900000001' });

  test('adds a product to the favourites and removes it again', async ({ page, demo }) => {
    const details = await openProduct(page, 'Pizza Special');
    const favouriteButton = details.getByRole('button', { name: 'Favorites' });
    // Taps twice before the button is disabled.
    await favouriteButton.evaluate((heart: HTMLElement) => [1, 2].forEach(() => heart.click()));
    await expect(favouriteButton).toHaveAttribute('aria-pressed', 'true');
    expect(demo.requestsFor('quenvo-handle-favorite-product')).toHaveLength(1);
    expect(demo.state.favourites).toMatchObject([{ product_id: 'pizza-special' }]);
    await favouriteButton.click();
    await expect(favouriteButton).toHaveAttribute('aria-pressed', 'false');
    expect(demo.state.favourites).toEqual([]);
  });
});

test('adds a product to the favourites only once when a guest signs in at the second attempt', async ({
  page,
  demo,
}) => {
  const details = await openProduct(page, 'Pizza Special');
  const favouriteButton = details.getByRole('button', { name: 'Favorites' });
  const openLogin = async () => {
    await favouriteButton.click();
    await page.getByRole('button', { name: 'Login' }).click();
  };
  await openLogin();
  const loginPopup = page.locator('ion-modal', { has: page.getByRole('textbox', { name: 'Mobile' }) });
  await loginPopup.getByRole('button', { name: 'Close' }).click();
  await expect(loginPopup).toBeHidden();
  await openLogin();
  await signIn(page, demo, '6900000001');
  await expect(favouriteButton).toHaveAttribute('aria-pressed', 'true');
  expect(demo.state.favourites).toMatchObject([{ product_id: 'pizza-special' }]);
  expect(demo.requestsFor('quenvo-handle-favorite-product')).toHaveLength(1);
});

const savedDeliveryMethod = (deliveryMethod: object) => ({ deliveryMethodAddress: JSON.stringify(deliveryMethod) });

test.describe('for take-away', () => {
  test.use({ localStorage: savedDeliveryMethod({ orderPickup: true, dineIn: false }) });

  test('shows take-away prices, and disables products not offered for take-away', async ({ page }) => {
    const chickenDetails = await openProduct(page, 'Grilled chicken');
    await expect(addButton(chickenDetails)).toHaveText(/8\.90€/);
    await chickenDetails.getByRole('button', { name: 'Close' }).click();
    const menuDetails = await openProduct(page, 'Family night');
    await expect(addButton(menuDetails)).toHaveAttribute('aria-disabled', 'true');
  });

  test('lets the customer preorder a product that is not available today', async ({ page }) => {
    const lambDetails = await openProduct(page, 'Lamb on the spit');
    await expect(addButton(lambDetails)).toHaveAttribute('aria-disabled', 'true');
    await page.getByRole('button', { name: 'Yes' }).click();
    for (const question of ['Select date', 'Select hour']) {
      await page.locator('ion-select').filter({ hasText: question }).click();
      await page.getByRole('radio').last().click();
      await page.getByRole('button', { name: 'select', exact: true }).click();
    }
    await page.getByRole('button', { name: 'CONTINUE' }).click();
    await addButton(lambDetails).click();
    await expect(cartLines(page, 'Lamb on the spit')).toBeVisible();
  });
});

test.describe('at an address to which some products are not delivered', () => {
  const selectedAddress = { formatted_address: 'Αλκαμένους 1', userLat: 37.962, userLng: 23.705 };
  test.use({ localStorage: savedDeliveryMethod({ orderPickup: false, dineIn: false, selectedAddress }) });

  test('shows on a map that a product is not delivered to the address', async ({ page }) => {
    const souffleDetails = await openProduct(page, 'Chocolate soufflé');
    await expect(addButton(souffleDetails)).toHaveAttribute('aria-disabled', 'true');
    await souffleDetails.getByText('Product cannot be delivered to your location').click();
    await expect(page.getByText('The product cannot be delivered to the selected address')).toBeVisible();
    await expect(page.getByText('Your selected location.')).toBeVisible();
  });

  test.describe('with an undeliverable product in the cart', () => {
    const cart = [{ cart_id: '1', product_id: 'souffle', store_id: 'pondic-grill', quantity: 1 }];
    test.use({
      signedInAs: '6900000000',
      localStorage: {
        ...savedDeliveryMethod({ orderPickup: false, dineIn: false, selectedAddress }),
        cart: JSON.stringify(cart),
      },
    });

    test('names the undeliverable product instead of continuing to checkout', async ({ page, demo }) => {
      demo.customers.get('6900000000')!.addresses = [{ ...selectedAddress, doorbellname: 'Marinou', floor: '1' }];
      await page.goto('/#/cart');
      await expect(page.getByRole('button', { name: /Product cannot be delivered/ })).toBeVisible();
      await page.getByRole('button', { name: /^CHECKOUT/ }).click();
      await expect(page.getByText('Chocolate soufflé: The product cannot be delivered')).toBeVisible();
    });
  });
});
