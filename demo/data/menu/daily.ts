import { dish, type Dish, section, type Translations } from './format';

const weekdays: Translations[] = [
  ['Κάθε Κυριακή', 'On Sundays', 'Immer sonntags'],
  ['Κάθε Δευτέρα', 'On Mondays', 'Immer montags'],
  ['Κάθε Τρίτη', 'On Tuesdays', 'Immer dienstags'],
  ['Κάθε Τετάρτη', 'On Wednesdays', 'Immer mittwochs'],
  ['Κάθε Πέμπτη', 'On Thursdays', 'Immer donnerstags'],
  ['Κάθε Παρασκευή', 'On Fridays', 'Immer freitags'],
  ['Κάθε Σάββατο', 'On Saturdays', 'Immer samstags'],
];

const dailyDish = (day: number, id: string, price: number, name: Translations, description: Translations): Dish =>
  dish(id, price, name, { description, servingTimes: { days: [day], note: weekdays[day] } });

/** One dish for each day of the week. */
export const dailyDishes = section(
  'daily',
  ['Μαγειρευτό της ημέρας', 'Dish of the day', 'Tagesgericht'],
  {
    icon: 'pot',
    description: [
      'Κάθε μέρα μία κατσαρόλα. Όταν αδειάσει, τέλος.',
      'One pot a day. When it is empty, it is empty.',
      'Jeden Tag ein Topf. Wenn er leer ist, ist er leer.',
    ],
  },
  [
    dailyDish(
      1,
      'daily-peas',
      6.2,
      ['Αρακάς λαδερός', 'Braised peas', 'Geschmorte Erbsen'],
      ['Με πατάτα, καρότο και άνηθο.', 'With potato, carrot and dill.', 'Mit Kartoffeln, Karotten und Dill.'],
    ),
    dailyDish(
      2,
      'daily-stuffed',
      7.4,
      ['Γεμιστά', 'Stuffed vegetables', 'Gefülltes Gemüse'],
      [
        'Ντομάτες και πιπεριές με ρύζι και δυόσμο.',
        'Tomatoes and peppers with rice and mint.',
        'Tomaten und Paprika mit Reis und Minze.',
      ],
    ),
    dailyDish(
      3,
      'daily-pastitsio',
      8.1,
      ['Παστίτσιο', 'Pastitsio', 'Pastitsio'],
      ['Με μπεσαμέλ τρία δάχτυλα.', 'Under three fingers of béchamel.', 'Unter drei Fingern Béchamel.'],
    ),
    dailyDish(
      4,
      'daily-octopus',
      13.5,
      ['Χταπόδι στιφάδο', 'Octopus stew', 'Oktopus-Stifado'],
      [
        'Με κρεμμυδάκια, κόκκινο κρασί και μπαχάρι.',
        'With baby onions, red wine and allspice.',
        'Mit kleinen Zwiebeln, Rotwein und Piment.',
      ],
    ),
    dailyDish(
      5,
      'daily-cod',
      11.9,
      ['Μπακαλιάρος σκορδαλιά', 'Cod with garlic dip', 'Kabeljau mit Knoblauchpüree'],
      ['Τραγανός, με παντζάρια.', 'Crisp, with beetroot.', 'Knusprig, mit Roter Bete.'],
    ),
    dailyDish(
      6,
      'daily-moussaka',
      8.9,
      ['Μουσακάς', 'Moussaka', 'Moussaka'],
      [
        'Μελιτζάνα, κιμάς και αφράτη κρέμα.',
        'Aubergine, mince and an airy crust.',
        'Aubergine, Hackfleisch und luftige Kruste.',
      ],
    ),
    dailyDish(
      0,
      'daily-lamb',
      12.8,
      ['Αρνάκι στον φούρνο', 'Roast lamb', 'Lammbraten'],
      [
        'Με πατάτες που ήπιαν όλη τη σάλτσα.',
        'With potatoes that drank all the gravy.',
        'Mit Kartoffeln, die die ganze Sauce getrunken haben.',
      ],
    ),
  ],
);

/** Dishes for celebrations. The lamb takes hours to roast, so customers can only preorder it. */
export const feasts = section('feasts', ['Για το τραπέζι', 'For the feast', 'Für das Fest'], { icon: 'party-popper' }, [
  dish('whole-lamb', 145, ['Αρνί στη σούβλα', 'Lamb on the spit', 'Lamm am Spieß'], {
    description: [
      'Ολόκληρο, για δώδεκα, με πατάτες και δύο σαλάτες.',
      'Whole, for twelve, with potatoes and two salads.',
      'Ganz, für zwölf Personen, mit Kartoffeln und zwei Salaten.',
    ],
    available: false,
    tags: ['availableForPreorder'],
  }),
  dish('sea-bream', 24, ['Τσιπούρα της ημέρας', 'Today’s sea bream', 'Dorade des Tages'], {
    description: ['Από το λιμάνι, στα κάρβουνα.', 'From the harbour, over charcoal.', 'Vom Hafen, über Holzkohle.'],
    textInsteadOfPrice: ['τιμή ημέρας', 'market price', 'Tagespreis'],
    pointsSystemException: true,
  }),
]);
