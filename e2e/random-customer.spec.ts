import { range } from 'es-toolkit';
import { Customer, customers, readCart, savedCart } from './customer';
import { steps } from './customer-steps';
import { expect, test } from './fixture';

/** `SEED=7` repeats the run with seed 7; `WALKS=200` runs the seeds 1 to 200. */
const { SEED, WALKS = SEED ? 1 : 3 } = process.env;
const firstSeed = Number(SEED ?? 1);

/** Conditions that must hold after any sequence of steps. */
const rules: Record<string, (customer: Customer) => Promise<unknown>> = {
  async 'every window shows the saved cart'({ cart, page, windows }) {
    expect(await savedCart(page), 'in localStorage').toEqual(cart);
    for (const window of windows) expect((await readCart(window)).lines, 'on screen').toEqual(cart);
  },
  async 'each press of "Send" has created one order'({ demo, orders }) {
    expect(demo.state.orders).toHaveLength(orders);
  },
  async 'no data of signed-out customers remains'({ mobile, windows }) {
    const otherCustomers = Object.entries(customers).filter(([otherMobile]) => otherMobile !== mobile);
    for (const window of windows) {
      const savedText = await window.evaluate(() => JSON.stringify([localStorage, sessionStorage]));
      const visibleText = await window.locator('body').ariaSnapshot();
      for (const text of otherCustomers.flat()) expect(savedText + visibleText).not.toContain(text);
    }
  },
};

test.use({ actionTimeout: 30_000 });

for (const seed of range(firstSeed, firstSeed + Number(WALKS)))
  test(`after random steps, shows the saved cart, has sent each order once and kept no data of signed-out customers: seed ${seed}`, async ({
    page,
    context,
    demo,
  }) => {
    test.setTimeout(600_000);
    // Every third run simulates a slow phone network.
    const isSlow = seed % 3 === 0;
    if (isSlow) demo.slowDown(`${seed}`);
    for (const mobile of Object.keys(customers))
      demo.state.coupons.set(mobile, [{ timestamp: 1, status: 'active', discountType: 'fixed', discount: 3 }]);
    const errors: string[] = [];
    context.on('weberror', error => errors.push(`${error.error()}`));

    const customer = new Customer(demo, page, seed);
    const takenSteps: string[] = [];
    try {
      await page.goto('/#/catalog/pondic-grill');
      while (takenSteps.length < (isSlow ? 8 : 12)) {
        await customer.openCartInAllWindows();
        // Sometimes takes two or three steps in a row, without waiting for their results.
        const hurriedStepCount = customer.pick([0, 0, 2, 3]);
        for (let remaining = hurriedStepCount || 1; remaining > 0; remaining--) {
          const possibleSteps = Object.keys(steps).filter(
            name => steps[name]!.when(customer) && (!hurriedStepCount || steps[name]!.quick),
          );
          // Steps towards an order are more likely than others, as with real customers.
          const orderSteps = possibleSteps.filter(name => /^(adds a product|orders|pays)/.test(name));
          takenSteps.push(customer.pick([...possibleSteps, ...orderSteps, ...orderSteps, ...orderSteps]));
          if (hurriedStepCount) await customer.openPage('cart');
          await steps[takenSteps.at(-1)!]!.do(customer);
        }
        await customer.openCartInAllWindows();
        for (const [rule, check] of Object.entries(rules)) await test.step(rule, () => check(customer));
        expect(errors).toEqual([]);
      }
    } catch (error) {
      throw new Error(`SEED=${seed}: the customer ${takenSteps.join(', ')}`, { cause: error });
    }
  });
