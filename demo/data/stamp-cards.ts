import type { CouponRule, LoyaltyCampaigns } from '../../src/core/records/loyalty';
import { texts } from './words';

export const morningCoffee: CouponRule = {
  id: 'morning-coffee',
  active: true,
  loyalty_offer: true,
  description: 'Πρωινός καφές με -50%',
  productDescription: 'Για τον πρώτο καφέ της ημέρας, στο ταμείο.',
  image: 'coffee-break-16x9.png',
  discountType: 'percent',
  discount: 50,
  store_id: 'all',
};

const from = Date.parse('2026-01-01T00:00+02:00');
const until = Date.parse('2037-01-01T00:00+02:00');

export const stampCards: LoyaltyCampaigns = {
  rules: [
    {
      loyalty_product_rule_id: 'coffee-card',
      active: true,
      product_type: 'coffee',
      // Some servers send numbers as text.
      target_quantity: '8',
      title: texts('Οκτώ καφέδες, ένας δώρο', 'Eight coffees, one for free', 'Acht Kaffee, einer gratis'),
      description: texts(
        '<p>Κάθε καφές που αγοράζετε στο κατάστημα φέρνει ένα φλιτζάνι. Με <b>οκτώ</b>, ο επόμενος είναι δικός μας.</p>',
        '<p>Every coffee from our counter brings a cup. With <b>eight</b>, the next one is on us.</p>',
        '<p>Jeder Kaffee von der Theke bringt eine Tasse. Mit <b>acht</b> geht der nächste auf uns.</p>',
      ),
      image: 'coffee-16x9.png',
      activeFrom: from,
      activeTo: until,
    },
    {
      loyalty_product_rule_id: 'burger-card',
      active: true,
      product_type: 'burger',
      target_quantity: 8,
      title: texts('Οκτώ burger, ένα δώρο', 'Eight burgers, one for free', 'Acht Burger, einer gratis'),
      description: texts(
        '<p>Για όποιον πεινάει συχνά.</p>',
        '<p>For those who are often hungry.</p>',
        '<p>Für alle, die oft Hunger haben.</p>',
      ),
      image: 'burger-16x9.png',
      activeFrom: from,
      activeTo: until,
    },
  ],
  coupon_rules: [morningCoffee],
};
