import { checkbox, choice, dish, section } from './format';

const giftWrapping = checkbox(
  'gift',
  ['Συσκευασία δώρου', 'Gift wrapping', 'Geschenkverpackung'],
  { always_open: true },
  [choice('wood', ['Ξύλινο κουτί', 'Wooden box', 'Holzkiste'], 4)],
);

export const pantry = section(
  'pantry',
  ['Λάδι & λιχουδιές', 'Oil & delicacies', 'Öl & Feinkost'],
  { icon: 'olive', hyper_category_id: 'food', marketCardsDesign: true },
  [
    dish('olive-oil', 10, ['Ελαιόλαδο, 1 λίτρο', 'Olive oil, 1 litre', 'Olivenöl, 1 Liter'], {
      description: [
        'Πρώιμη συγκομιδή, πικάντικο στο τέλος.',
        'Early harvest, peppery at the end.',
        'Frühe Ernte, pfeffrig im Abgang.',
      ],
      migration_product_id: 'OIL-1000',
      tags: ['vegan'],
    }),
    dish('thyme-honey', 12.5, ['Μέλι θυμαρίσιο', 'Thyme honey', 'Thymianhonig'], {
      description: ['Από τις πλαγιές των Κυθήρων.', 'From the slopes of Kythira.', 'Von den Hängen Kythiras.'],
      migration_product_id: 'HON-0450',
    }),
    dish('kalamata-olives', 6.8, ['Ελιές Καλαμών', 'Kalamata olives', 'Kalamata-Oliven'], {
      description: ['Σε ξύδι και λάδι.', 'In vinegar and oil.', 'In Essig und Öl.'],
      tags: ['vegan', 'fasting'],
    }),
    dish('pistachios', 14.9, ['Φιστίκια Αιγίνης', 'Aegina pistachios', 'Ägina-Pistazien'], {
      description: ['Ψημένα με θαλασσινό αλάτι.', 'Roasted with sea salt.', 'Mit Meersalz geröstet.'],
      availability_stock_enabled: true,
      availability_stock: 12,
    }),
    dish('salted-capers', 4.9, ['Κάπαρη σε αλάτι', 'Salted capers', 'Kapern in Salz'], {
      description: ['Μαζεμένη στις Κυκλάδες.', 'Gathered in the Cyclades.', 'Auf den Kykladen gesammelt.'],
      picture: null,
    }),
  ],
);

export const wines = section(
  'wines',
  ['Κρασιά', 'Wines', 'Weine'],
  { icon: 'wine', hyper_category_id: 'drinks', marketCardsDesign: true },
  [
    dish('assyrtiko', 18.5, ['Ασύρτικο 750 ml', 'Assyrtiko 750 ml', 'Assyrtiko 750 ml'], {
      description: ['Ηφαίστειο, αλάτι, λεμόνι.', 'Volcano, salt, lemon.', 'Vulkan, Salz, Zitrone.'],
      options: [giftWrapping],
      tags: ['popular'],
    }),
    dish('xinomavro', 16.9, ['Ξινόμαυρο 750 ml', 'Xinomavro 750 ml', 'Xinomavro 750 ml'], {
      description: [
        'Ντομάτα, βύσσινο και υπομονή.',
        'Tomato, sour cherry and patience.',
        'Tomate, Sauerkirsche und Geduld.',
      ],
      options: [giftWrapping],
    }),
    dish('agiorgitiko', 12.4, ['Αγιωργίτικο 750 ml', 'Agiorgitiko 750 ml', 'Agiorgitiko 750 ml'], {
      description: ['Μεταξένιο, για κρέας.', 'Silky, for meat.', 'Seidig, zu Fleisch.'],
    }),
    dish('malagousia', 13.2, ['Μαλαγουζιά 750 ml', 'Malagousia 750 ml', 'Malagousia 750 ml'], {
      description: ['Γιασεμί και ροδάκινο.', 'Jasmine and peach.', 'Jasmin und Pfirsich.'],
    }),
    dish('retsina', 5.9, ['Ρετσίνα 500 ml', 'Retsina 500 ml', 'Retsina 500 ml'], {
      description: ['Μυρίζει πευκοδάσος.', 'Smells of a pine forest.', 'Duftet nach Pinienwald.'],
      initial_price: 7.5,
      tags: ['deal'],
    }),
  ],
);
