import { happyHour } from '../hours';
import { checkbox, choice, type Dish, dish, type DishFields, radio, section, type Translations } from './format';

const size = radio('size', ['Μέγεθος', 'Size', 'Größe'], { is_require: true, preview: true }, [
  choice('regular', ['Κανονικός', 'Regular', 'Normal']),
  choice('large', ['Μεγάλος', 'Large', 'Groß'], 0.5),
]);

const sugar = radio('sugar', ['Ζάχαρη', 'Sugar', 'Zucker'], { is_require: true, always_open: true }, [
  choice('none', ['Σκέτος', 'None', 'Ohne'], 0, { is_preselected: true }),
  choice('medium', ['Μέτριος', 'Medium', 'Mittel'], 0, { showsOptions: ['kind'] }),
  choice('sweet', ['Γλυκός', 'Sweet', 'Süß'], 0, { showsOptions: ['kind'] }),
]);

const sugarKind = radio(
  'kind',
  ['Ποια ζάχαρη;', 'Which sugar?', 'Welcher Zucker?'],
  { dependentHidden: true, always_open: true },
  [
    choice('white', ['Λευκή', 'White', 'Weiß'], 0, { is_preselected: true }),
    choice('brown', ['Καστανή', 'Brown', 'Braun']),
    choice('stevia', ['Στέβια', 'Stevia', 'Stevia'], 0.1),
  ],
);

/** Extras for a coffee. The two cheapest are free. */
const extras = checkbox(
  'extras',
  ['Έξτρα, τα δύο δώρο', 'Extras, two are free', 'Extras, zwei gratis'],
  { freeChoices: '2', maxChoices: '4', quantityInChoices: true },
  [
    choice('shot', ['Διπλή δόση', 'Extra shot', 'Extra Shot'], 1, { max_quantity: 3 }),
    choice('cinnamon', ['Σιρόπι κανέλας', 'Cinnamon syrup', 'Zimtsirup'], 0.5),
    choice('oat', ['Ρόφημα βρώμης', 'Oat drink', 'Haferdrink'], 0.8, { tags: ['vegan'] }),
    choice('cream', ['Σαντιγί', 'Whipped cream', 'Schlagsahne'], 2),
  ],
);

const coffee = (id: string, price: number, name: Translations, fields: DishFields = {}): Dish =>
  dish(id, price, name, { options: [size, sugar, sugarKind, extras], ...fields });

export const coffees = section('coffees', ['Καφέδες', 'Coffee', 'Kaffee'], { icon: 'coffee' }, [
  coffee('freddo-espresso', 2.5, ['Φρέντο εσπρέσο', 'Freddo espresso', 'Freddo Espresso'], {
    description: [
      'Διπλός εσπρέσο χτυπημένος με πάγο, με πυκνό αφρό στην κορυφή.',
      'A double espresso shaken over ice, with a thick crema on top.',
      'Doppelter Espresso, auf Eis geschüttelt, mit dichter Crema.',
    ],
    price_takeaway: 2,
    price_dinein: 3,
    tags: ['popular'],
  }),
  coffee('freddo-cappuccino', 2.8, ['Φρέντο καπουτσίνο', 'Freddo cappuccino', 'Freddo Cappuccino'], {
    description: [
      'Με κρύο, μεταξένιο αφρόγαλα.',
      'Under cold, silky milk foam.',
      'Unter kaltem, seidigem Milchschaum.',
    ],
    price_takeaway: 2.3,
    price_dinein: 3.3,
    tags: ['popular', 'veg'],
  }),
  coffee('cappuccino', 2.7, ['Καπουτσίνο', 'Cappuccino', 'Cappuccino'], {
    description: ['Ζεστός, βελούδινος.', 'Hot and velvety.', 'Heiß und samtig.'],
    price_takeaway: 2.2,
  }),
  coffee('greek-coffee', 1.9, ['Ελληνικός καφές', 'Greek coffee', 'Griechischer Kaffee'], {
    description: [
      'Στη χόβολη, με το καϊμάκι του.',
      'Brewed on hot sand, foam and all.',
      'Im heißen Sand gebrüht, mit Schaum.',
    ],
    price_takeaway: 1.6,
    options: [sugar, sugarKind],
  }),
  coffee('filter-coffee', 2.4, ['Φίλτρου ημέρας', 'Filter of the day', 'Filterkaffee des Tages'], {
    description: ['Σήμερα από την Αιθιοπία.', 'Today from Ethiopia.', 'Heute aus Äthiopien.'],
    priceScheduleActive: true,
    priceSchedule: happyHour('14:00-17:00', 1.5),
    options: [],
  }),
  coffee('hot-chocolate', 3.4, ['Ζεστή σοκολάτα', 'Hot chocolate', 'Heiße Schokolade'], {
    description: [
      '70% κακάο, τόσο πηχτή που στέκει το κουτάλι.',
      '70% cocoa; the spoon stands.',
      '70% Kakao; der Löffel steht.',
    ],
    options: [extras],
  }),
]);

export const juices = section('juices', ['Χυμοί', 'Juices', 'Säfte'], { icon: 'orange' }, [
  dish('orange-juice', 3, ['Φρέσκος χυμός πορτοκάλι', 'Fresh orange juice', 'Frischer Orangensaft'], {
    description: ['Στημμένος τώρα.', 'Pressed now.', 'Jetzt gepresst.'],
    tags: ['vegan'],
  }),
  dish('green-juice', 3.9, ['Πράσινος χυμός', 'Green juice', 'Grüner Saft'], {
    description: ['Μήλο, σπανάκι, τζίντζερ.', 'Apple, spinach, ginger.', 'Apfel, Spinat, Ingwer.'],
    tags: ['vegan', 'new'],
  }),
]);
