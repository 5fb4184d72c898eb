import { expect, test } from './fixture';

const savedLine = { cart_id: '1', product_id: 'pizza-margherita', quantity: 1, store_id: 'pondic-grill' };
test.use({
  localStorage: {
    store_id: 'pondic-grill',
    deliveryMethodAddress: JSON.stringify({ orderPickup: true, dineIn: false }),
    cart: JSON.stringify([savedLine]),
  },
});

/** Translates the page as different browsers do, but keeps the words. */
const translations = {
  /** Puts a copy of each sentence, with its inline elements, in place of the first text, and removes the other texts. */
  Chrome() {
    for (const element of document.querySelectorAll('app-root *')) {
      const text = [...element.childNodes].find(node => node instanceof Text && node.data.trim());
      if (!text) continue;
      const sentence = document.createElement('font');
      sentence.append(...element.cloneNode(true).childNodes);
      const walker = document.createTreeWalker(element, NodeFilter.SHOW_TEXT);
      const texts: Text[] = [];
      while (walker.nextNode()) texts.push(walker.currentNode as Text);
      text.replaceWith(sentence);
      for (const oldText of texts) oldText.remove();
    }
  },
  /** Replaces each text by another one, and removes comments. */
  Safari() {
    const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT | NodeFilter.SHOW_COMMENT);
    const nodes: CharacterData[] = [];
    while (walker.nextNode()) nodes.push(walker.currentNode as CharacterData);
    for (const node of nodes) node.replaceWith(...(node instanceof Text ? [node.data] : []));
  },
};

for (const [browser, translate] of Object.entries(translations))
  test(`updates the cart after ${browser} has translated the page`, async ({ page, demo }) => {
    await page.goto('/#/cart');
    const total = page.locator('app-cart-prices .total dd');
    const announcement = page.getByRole('status').filter({ hasText: 'Grand Total' });
    await expect(total).toHaveText('10.50€');
    await expect(announcement).toHaveText('Grand Total: 10.50€');
    await page.evaluate(translate);

    const releasePrice = demo.nextRequest('calculateFinalPriceForCustomer', { delay: Infinity });
    await page.getByRole('button', { name: 'More', exact: true }).click();
    await expect(page.locator('app-cart h4 button')).toHaveText('2 x Pizza Margherita');
    await expect(announcement).toBeHidden();
    releasePrice();
    await expect(total).toHaveText('21.00€');
    await expect(announcement).toHaveText('Grand Total: 21.00€');
  });
