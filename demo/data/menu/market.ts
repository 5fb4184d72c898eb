/*
 * Turns compact tables of rows into the dishes of four sections: produce, cheeses, spices and
 * household goods. A row holds an id, a price and three names, and the code of each section adds
 * the fields that its dishes share, such as the weight step or the picture. Produce goes further
 * and derives three packs from every row, with prices calculated from the price per kilogram. The
 * tables have to stand above the sections that read them, because everything is evaluated once,
 * from top to bottom, as the module loads.
 */
import { dish, type Dish, type DishFields, section, type Translations } from './format';

/**
 * The names sit directly in the row after the price, in the order Greek, English, German.
 * Spreading the Translations tuple lets the compiler reject a row that lacks a language, but it
 * can't notice two languages in the wrong order.
 */
type Row = [id: string, price: number, ...Translations];

/**
 * Splits a row back into the arguments of dish; the rest element gathers the three names into a
 * Translations tuple. Fields default to an empty object, so a plain product needs only its row.
 * Call it through an arrow function inside map: passed directly, it would receive the row's index
 * as fields.
 */
const toDish = ([id, price, ...name]: Row, fields: DishFields = {}): Dish => dish(id, price, name, fields);

/** Fruit and vegetables with their price per kilogram. */
const produceRows: Row[] = [
  ['tomato', 2.4, 'Ντομάτες', 'Tomatoes', 'Tomaten'],
  ['cucumber', 1.8, 'Αγγούρια', 'Cucumbers', 'Gurken'],
  ['potato', 1.1, 'Πατάτες Νάξου', 'Naxos potatoes', 'Kartoffeln aus Naxos'],
  ['onion', 1.2, 'Κρεμμύδια', 'Onions', 'Zwiebeln'],
  ['carrot', 1.3, 'Καρότα', 'Carrots', 'Karotten'],
  ['pepper', 2.9, 'Πιπεριές', 'Peppers', 'Paprika'],
  ['aubergine', 2.2, 'Μελιτζάνες', 'Aubergines', 'Auberginen'],
  ['broccoli', 2.6, 'Μπρόκολο', 'Broccoli', 'Brokkoli'],
  ['mushroom', 5.8, 'Μανιτάρια', 'Mushrooms', 'Champignons'],
  ['lettuce', 1.9, 'Μαρούλι', 'Lettuce', 'Kopfsalat'],
  ['garlic', 7.5, 'Σκόρδο', 'Garlic', 'Knoblauch'],
  ['corn', 2.5, 'Καλαμπόκι', 'Sweetcorn', 'Mais'],
  ['avocado', 6.9, 'Αβοκάντο', 'Avocados', 'Avocados'],
  ['lemon', 1.9, 'Λεμόνια', 'Lemons', 'Zitronen'],
  ['orange', 1.4, 'Πορτοκάλια', 'Oranges', 'Orangen'],
  ['apple', 1.9, 'Μήλα Ζαγοράς', 'Zagora apples', 'Äpfel aus Zagora'],
  ['pear', 2.3, 'Αχλάδια', 'Pears', 'Birnen'],
  ['banana', 1.7, 'Μπανάνες', 'Bananas', 'Bananen'],
  ['grapes', 2.8, 'Σταφύλια', 'Grapes', 'Trauben'],
  ['strawberry', 4.6, 'Φράουλες', 'Strawberries', 'Erdbeeren'],
  ['cherry', 5.9, 'Κεράσια', 'Cherries', 'Kirschen'],
  ['peach', 2.4, 'Ροδάκινα', 'Peaches', 'Pfirsiche'],
  ['watermelon', 0.7, 'Καρπούζι', 'Watermelon', 'Wassermelone'],
  ['melon', 1.2, 'Πεπόνι', 'Melon', 'Melone'],
  ['kiwi', 2.7, 'Ακτινίδια', 'Kiwis', 'Kiwis'],
];

/**
 * Ways to sell a product besides loose weight. The price of a pack is the price per kilogram times
 * kilos times factor, so factor 0.9 is a 10% discount and 1.5 a 50% surcharge. Tomatoes at 2.40
 * give 1.20 for the half kilo, 10.80 for the crate and 3.60 for organic. The id becomes a suffix,
 * as in tomato-crate, so it must be unique here. The id organic is also compared literally to add
 * a tag; if it is renamed, the tag disappears. A fourth pack would raise the section from 100
 * products to 125.
 */
const packs: { id: string; kilos: number; factor: number; name: Translations }[] = [
  { id: 'half', kilos: 0.5, factor: 1, name: ['500 γρ.', '500 g', '500 g'] },
  { id: 'crate', kilos: 5, factor: 0.9, name: ['τελάρο 5 κιλών', 'crate of 5 kg', 'Kiste 5 kg'] },
  { id: 'organic', kilos: 1, factor: 1.5, name: ['βιολογικά, 1 κιλό', 'organic, 1 kg', 'bio, 1 kg'] },
];

/**
 * Removes the tail that binary fractions leave after multiplying. Organic potatoes cost 1.1 * 1.5,
 * which JavaScript calculates as 1.6500000000000001; times 100, rounded and divided by 100, that
 * becomes 1.65. The result is still a number, so 1.20 is held as 1.2.
 */
const roundToCents = (price: number) => Math.round(price * 100) / 100;

/** Section with a hundred products. Each fruit or vegetable is sold by weight, and as three separate packs. */
export const produce = section(
  'produce',
  ['Φρούτα & λαχανικά', 'Fruit & vegetables', 'Obst & Gemüse'],
  { icon: 'carrot', hyper_category_id: 'food', marketCardsDesign: true },
  produceRows.flatMap(([id, price, ...name]) => [
    dish(id, price, name, {
      enable_quantity_step: true,
      quantity_step: 0.5,
      quantity_step_kind: 'kg',
      max_quantity: 5,
    }),
    ...packs.map(pack =>
      dish(
        `${id}-${pack.id}`,
        roundToCents(price * pack.kilos * pack.factor),
        [`${name[0]}, ${pack.name[0]}`, `${name[1]}, ${pack.name[1]}`, `${name[2]}, ${pack.name[2]}`],
        { picture: id, ...(pack.id === 'organic' && { tags: ['custom_tag_1'] }) },
      ),
    ),
  ]),
);

/**
 * Prices are per kilogram, as the section below sells these by weight. The prefix cheese- keeps
 * the ids apart from those of the other tables in this module, which use bare product names.
 */
const cheeseRows: Row[] = [
  ['cheese-feta', 12.9, 'Φέτα βαρελίσια', 'Barrel-aged feta', 'Feta aus dem Fass'],
  ['cheese-graviera', 16.8, 'Γραβιέρα Κρήτης', 'Cretan graviera', 'Kretischer Graviera'],
  ['cheese-kasseri', 15.2, 'Κασέρι', 'Kasseri', 'Kasseri'],
  ['cheese-metsovo', 19.5, 'Καπνιστό Μετσόβου', 'Smoked Metsovo', 'Geräucherter Metsovo'],
  ['cheese-manouri', 13.4, 'Μανούρι', 'Manouri', 'Manouri'],
  ['cheese-anthotyro', 9.8, 'Ανθότυρο', 'Anthotyro', 'Anthotyro'],
  ['cheese-kefalotyri', 15.9, 'Κεφαλοτύρι', 'Kefalotyri', 'Kefalotyri'],
  ['cheese-halloumi', 14.6, 'Χαλούμι', 'Halloumi', 'Halloumi'],
  ['cheese-ladotyri', 18.2, 'Λαδοτύρι Μυτιλήνης', 'Lesbos ladotyri', 'Ladotyri aus Lesbos'],
  ['cheese-galotyri', 8.9, 'Γαλοτύρι', 'Galotyri', 'Galotyri'],
  ['cheese-katiki', 11.3, 'Κατίκι Δομοκού', 'Domokos katiki', 'Katiki aus Domokos'],
  ['cheese-xynotyri', 12.7, 'Ξινότυρο', 'Xynotyri', 'Xynotyri'],
  ['cheese-goat', 17.1, 'Κατσικίσιο ώριμο', 'Mature goat cheese', 'Reifer Ziegenkäse'],
  ['cheese-volaki', 21, 'Βολάκι Άνδρου', 'Andros volaki', 'Volaki aus Andros'],
  ['cheese-arseniko', 22.4, 'Αρσενικό Νάξου', 'Naxos arseniko', 'Arseniko aus Naxos'],
];

/**
 * With a minimum of 1 and a step of 0.5, the amounts are meant to run 1, 1.5, 2 and so on, in
 * kilograms. Unlike the loose produce, these dishes set a minimum and no maximum. The tag and the
 * picture are the same for all fifteen, so a cheese that needs its own picture can't get it from
 * its row alone.
 */
export const cheeses = section(
  'cheeses',
  ['Τυριά με το κιλό', 'Cheese by the kilo', 'Käse nach Gewicht'],
  { icon: 'cheese', hyper_category_id: 'food', sliderDesign: true },
  cheeseRows.map(cheese =>
    toDish(cheese, {
      enable_quantity_step: true,
      quantity_step: 0.5,
      quantity_step_kind: 'kg',
      min_quantity: 1,
      tags: ['veg'],
      picture: 'cheese',
    }),
  ),
);

/**
 * Fifty products with a fixed price and no quantity fields, so the price isn't tied to a weight as
 * it is for produce and cheese. Similar products need distinct ids, hence cinnamon beside
 * ground-cinnamon, and four kinds of pepper with the colour in front. The bare id pepper already
 * belongs to the vegetable in produceRows.
 */
const spiceRows: Row[] = [
  ['oregano', 1.6, 'Ρίγανη', 'Oregano', 'Oregano'],
  ['thyme', 1.8, 'Θυμάρι', 'Thyme', 'Thymian'],
  ['basil', 1.7, 'Βασιλικός', 'Basil', 'Basilikum'],
  ['bay-leaf', 1.2, 'Δάφνη', 'Bay leaves', 'Lorbeerblätter'],
  ['rosemary', 1.5, 'Δεντρολίβανο', 'Rosemary', 'Rosmarin'],
  ['sage', 2.1, 'Φασκόμηλο', 'Sage', 'Salbei'],
  ['mint', 1.6, 'Δυόσμος', 'Mint', 'Minze'],
  ['dill', 1.5, 'Άνηθος', 'Dill', 'Dill'],
  ['parsley', 1.4, 'Μαϊντανός', 'Parsley', 'Petersilie'],
  ['marjoram', 1.9, 'Μαντζουράνα', 'Marjoram', 'Majoran'],
  ['savory', 1.9, 'Θρούμπι', 'Savory', 'Bohnenkraut'],
  ['tarragon', 2.3, 'Εστραγκόν', 'Tarragon', 'Estragon'],
  ['chives', 1.8, 'Σχοινόπρασο', 'Chives', 'Schnittlauch'],
  ['coriander', 1.5, 'Κόλιανδρος', 'Coriander', 'Koriander'],
  ['cumin', 1.9, 'Κύμινο', 'Cumin', 'Kreuzkümmel'],
  ['cinnamon', 2.2, 'Κανέλα ξύλο', 'Cinnamon sticks', 'Zimtstangen'],
  ['ground-cinnamon', 1.9, 'Κανέλα τριμμένη', 'Ground cinnamon', 'Zimt, gemahlen'],
  ['cloves', 2.6, 'Γαρίφαλο', 'Cloves', 'Nelken'],
  ['allspice', 2, 'Μπαχάρι', 'Allspice', 'Piment'],
  ['nutmeg', 2.8, 'Μοσχοκάρυδο', 'Nutmeg', 'Muskatnuss'],
  ['cardamom', 4.9, 'Κάρδαμο', 'Cardamom', 'Kardamom'],
  ['star-anise', 3.4, 'Αστεροειδής γλυκάνισος', 'Star anise', 'Sternanis'],
  ['aniseed', 1.8, 'Γλυκάνισος', 'Aniseed', 'Anis'],
  ['fennel-seed', 1.7, 'Μαραθόσπορος', 'Fennel seed', 'Fenchelsamen'],
  ['mahleb', 4.2, 'Μαχλέπι', 'Mahleb', 'Mahlab'],
  ['mastic', 9.8, 'Μαστίχα Χίου', 'Chios mastic', 'Mastix aus Chios'],
  ['saffron', 8.5, 'Κρόκος Κοζάνης', 'Kozani saffron', 'Safran aus Kozani'],
  ['vanilla', 5.6, 'Βανίλια λοβοί', 'Vanilla pods', 'Vanilleschoten'],
  ['turmeric', 1.9, 'Κουρκουμάς', 'Turmeric', 'Kurkuma'],
  ['ginger', 2.1, 'Τζίντζερ', 'Ginger', 'Ingwer'],
  ['sweet-paprika', 1.8, 'Πάπρικα γλυκιά', 'Sweet paprika', 'Paprika edelsüß'],
  ['smoked-paprika', 2.4, 'Πάπρικα καπνιστή', 'Smoked paprika', 'Geräuchertes Paprika'],
  ['chilli-flakes', 1.9, 'Μπούκοβο', 'Chilli flakes', 'Chiliflocken'],
  ['cayenne', 2, 'Καγιέν', 'Cayenne', 'Cayenne'],
  ['black-pepper', 2.5, 'Πιπέρι μαύρο', 'Black pepper', 'Schwarzer Pfeffer'],
  ['white-pepper', 2.9, 'Πιπέρι λευκό', 'White pepper', 'Weißer Pfeffer'],
  ['pink-pepper', 3.6, 'Πιπέρι ροζ', 'Pink pepper', 'Rosa Pfeffer'],
  ['green-pepper', 3.3, 'Πιπέρι πράσινο', 'Green peppercorns', 'Grüner Pfeffer'],
  ['juniper', 2.7, 'Άρκευθος', 'Juniper berries', 'Wacholderbeeren'],
  ['sumac', 2.6, 'Σουμάκ', 'Sumac', 'Sumach'],
  ['zaatar', 2.9, 'Ζάαταρ', 'Za’atar', 'Zatar'],
  ['curry', 2, 'Κάρι', 'Curry', 'Curry'],
  ['garam-masala', 2.8, 'Γκαράμ μασάλα', 'Garam masala', 'Garam Masala'],
  ['ras-el-hanout', 3.1, 'Ρας ελ χανούτ', 'Ras el hanout', 'Ras el-Hanout'],
  ['sesame', 1.6, 'Σουσάμι', 'Sesame', 'Sesam'],
  ['poppy-seed', 2.2, 'Παπαρουνόσπορος', 'Poppy seed', 'Mohn'],
  ['nigella', 2, 'Μαυροκούκι', 'Nigella', 'Schwarzkümmel'],
  ['mustard-seed', 1.7, 'Σιναπόσπορος', 'Mustard seed', 'Senfkörner'],
  ['sea-salt', 1.3, 'Αφρίνα Μεσολογγίου', 'Sea salt flakes', 'Meersalzflocken'],
  ['smoked-salt', 3, 'Καπνιστό αλάτι', 'Smoked salt', 'Rauchsalz'],
];

/** Section whose products have no pictures. */
export const spices = section(
  'spices',
  ['Μπαχαρικά', 'Herbs & spices', 'Kräuter & Gewürze'],
  { icon: 'herbs', hyper_category_id: 'food' },
  spiceRows.map(spice => toDish(spice, { picture: null })),
);

/**
 * Short enough to write the rows inline. Soap and candle use the default empty fields. The ice is
 * the exception: it is marked as not counting towards the minimum order and has an extra delivery
 * charge of 1 besides its price of 1.50. No hyper_category_id is set here, while the other three
 * sections of this module use food.
 */
export const household = section('household', ['Για το σπίτι', 'For the home', 'Für den Haushalt'], { icon: 'soap' }, [
  toDish(['soap', 2.2, 'Πράσινο σαπούνι ελιάς', 'Olive oil soap', 'Olivenölseife']),
  toDish(['candle', 3.9, 'Κερί μέλισσας', 'Beeswax candle', 'Bienenwachskerze']),
  toDish(['ice-bag', 1.5, 'Πάγος 2 κιλά', 'Ice, 2 kg', 'Eis, 2 kg'], {
    do_not_include_in_min_order: true,
    extra_delivery_charge: 1,
  }),
]);
