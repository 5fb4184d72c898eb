import type { GroupApp } from '../../src/core/records/group';
import type { Reward } from '../../src/core/records/loyalty';
import { groupMessages } from './messages';
import { languages, texts } from './words';

/** Reward with an id, by which the server finds the reward when a customer redeems it. */
export interface RewardWithId extends Reward {
  reward_id: string;
}

export const reward = (points: number, title: string, fields: Reward = {}): RewardWithId => ({
  reward_id: `${points}-points`,
  active: true,
  points,
  title,
  ...fields,
});

const croppedImage = { tinified: true, browser: true, mobile: true };
const inAllRatios = (fileName: string) => ({
  fileName,
  settings: { '9x16': croppedImage, '1x1': croppedImage, '16x9': croppedImage },
});

export const pondic: GroupApp = {
  group: 'pondic',
  app_name: 'Pondic',
  domain: 'pondic.example',
  branch_link: 'get.pondic.example',
  androidUrl: 'https://pondic.example/google-play',
  iOSUrl: 'https://pondic.example/app-store',
  androidNativeUrl: 'https://pondic.example/android',
  iOSNativeUrl: 'https://pondic.example/ios',
  languages: languages.map(code => ({ code, qv_base: code === 'el', status: true })),
  termsOfUse: texts(
    '<p>Πίσω από αυτή την εφαρμογή δεν υπάρχει κουζίνα: τίποτα δεν μαγειρεύεται και τίποτα δεν χρεώνεται.</p>',
    '<p>There is no kitchen behind this app: nothing is cooked and nothing is charged.</p>',
    '<p>Hinter dieser App steht keine Küche: Nichts wird gekocht, nichts wird berechnet.</p>',
  ),
  quenvo_info_messages: groupMessages,

  iconImage: 'pondic.png',
  flattenedIcon: true,
  headerLogo: 'pondic.png',
  headerLogoDark: 'pondic-dark.png',
  logosImages: [{ fileName: 'pondic.png', selected: true }],
  homeImages: ['pizza-night.png', 'from-the-grill.png', 'coffee-break.png'].map(inAllRatios),
  cardIcons: { visa: true, mastercard: true, maestro: true, paypal: true },
  design_settings: { menuFooterTabs: true },

  store_change_catalog_buttons: true,
  storeServices: true,
  groupMapCenterLat: 37.9755,
  groupMapCenterLng: 23.7348,
  groupMapZoom: 13,
  googleMapsCountryCode: 'gr',

  pointsSystem: true,
  points: {
    // The texts in `points` can't be translated, so they consist of symbols and names.
    homePageMoto: '<big>2€ = 1 ⭐ &nbsp; 30 ⭐ = 🥤</big>',
    rules: [
      {
        type: 'order',
        points_ratio: 1,
        amount_ratio: 2,
        title: '2€ = 1 ⭐',
      },
    ],
    rewards: [
      reward(30, 'Cola', { product_id: 'cola', image: 'cola-16x9.png' }),
      reward(60, 'Loukoumades', { product_id: 'loukoumades', image: 'loukoumades-16x9.png' }),
      reward(100, 'Pizza Margherita', { product_id: 'pizza-margherita', image: 'pizza-margherita-16x9.png' }),
      reward(300, 'Burger Party', { store_id: 'pondic-grill', dinein_only: true, image: 'menu-for-one-16x9.png' }),
      reward(1000, 'Barbecue', { product_id: 'whole-lamb', takeaway_only: true, image: 'whole-lamb-16x9.png' }),
    ],
  },
  couponsPage: true,
  contestSystemEnabled: true,

  affiliateActive: true,
  affiliateSideMenuTitle: texts('Φέρε έναν φίλο', 'Bring a friend', 'Freunde werben'),
  affiliateDescription: texts(
    '<p>Δώστε τον κωδικό σας σε έναν φίλο: κερδίζει <b>15%</b> στην πρώτη του παραγγελία κι εσείς <b>5€</b>.</p>',
    '<p>Give your code to a friend: they get <b>15%</b> off their first order, and you get <b>5€</b> off yours.</p>',
    '<p>Gebt euren Code weiter: Eure Freunde sparen <b>15%</b> bei der ersten Bestellung und ihr <b>5€</b>.</p>',
  ),
  affiliateInformationAndTerms: {
    el: '<h3>Πώς λειτουργεί</h3><p>Το δικό σας κουπόνι το φτιάχνετε εδώ, μόλις ο φίλος σας χρησιμοποιήσει το δικό του. Ισχύει μία φορά για κάθε φίλο.</p>',
  },
  affiliateSettings: {
    affiliateShareDescription: 'Με τον κωδικό {{coupon_code}} κερδίζεις 15% στην πρώτη σου παραγγελία!',
  },

  firebaseVerificationEnabled: true,
};
