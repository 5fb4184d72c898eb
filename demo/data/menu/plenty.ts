/*
 * Generates a large catalog by combining every base dish with every filling, 40 times 25, which
 * makes 1000 dishes. A base dish becomes a section and supplies its icon, the start of the names
 * and the base price; a filling supplies the end of the names and a surcharge. Descriptions rotate
 * through a short list. Nothing is random, so the same tables give the same ids, names and prices
 * on each run.
 */
import { dish, section, type Section, type Translations } from './format';

/**
 * The first element is an icon name, not an id: it serves both as the icon of the section and as
 * the picture of all its dishes. It may repeat, as with pizza and spaghetti.
 */
type BaseDish = [icon: string, price: number, ...Translations];

/**
 * The position in this list becomes the number in the ids, counted from 1, because icons repeat
 * and can't identify a section. Calzone is second, so its dishes start with plenty-2-. Inserting
 * or moving a row therefore changes the ids of the sections after it; adding one at the end leaves
 * the existing ids alone.
 */
const baseDishes: BaseDish[] = [
  ['pizza', 9, 'Πίτσα', 'Pizza', 'Pizza'],
  ['pizza', 9.5, 'Καλτσόνε', 'Calzone', 'Calzone'],
  ['hamburger', 7.5, 'Μπέργκερ', 'Burger', 'Burger'],
  ['stuffed-flatbread', 4.2, 'Πίτα', 'Pitta', 'Pita'],
  ['burrito', 5.5, 'Τορτίγια', 'Tortilla', 'Tortilla'],
  ['sandwich', 4, 'Σάντουιτς', 'Sandwich', 'Sandwich'],
  ['bread', 3, 'Τοστ', 'Toastie', 'Toast'],
  ['baguette-bread', 4.4, 'Μπαγκέτα', 'Baguette', 'Baguette'],
  ['bagel', 3.8, 'Μπέιγκελ', 'Bagel', 'Bagel'],
  ['croissant', 3.2, 'Κρουασάν', 'Croissant', 'Croissant'],
  ['flatbread', 5.2, 'Πεϊνιρλί', 'Peinirli', 'Peinirli'],
  ['pancakes', 5.8, 'Κρέπα', 'Crêpe', 'Crêpe'],
  ['waffle', 5.6, 'Αλμυρή βάφλα', 'Savoury waffle', 'Herzhafte Waffel'],
  ['cooking', 5, 'Ομελέτα', 'Omelette', 'Omelett'],
  ['egg', 4.8, 'Αυγά στο τηγάνι', 'Fried eggs', 'Spiegeleier'],
  ['green-salad', 6.4, 'Σαλάτα', 'Salad', 'Salat'],
  ['bowl-with-spoon', 7.9, 'Μπολ δημητριακών', 'Grain bowl', 'Getreide-Bowl'],
  ['steaming-bowl', 4.9, 'Σούπα', 'Soup', 'Suppe'],
  ['spaghetti', 7.2, 'Σπαγγέτι', 'Spaghetti', 'Spaghetti'],
  ['spaghetti', 7.2, 'Πένες', 'Penne', 'Penne'],
  ['spaghetti', 7.8, 'Ταλιατέλες', 'Tagliatelle', 'Tagliatelle'],
  ['shallow-pan-of-food', 8.6, 'Λαζάνια', 'Lasagne', 'Lasagne'],
  ['cooked-rice', 8.2, 'Ριζότο', 'Risotto', 'Risotto'],
  ['cooked-rice', 6.9, 'Πιλάφι', 'Pilaf', 'Pilaw'],
  ['curry-rice', 8.4, 'Κάρι', 'Curry', 'Curry'],
  ['steaming-bowl', 8.1, 'Νουντλς', 'Noodles', 'Nudelpfanne'],
  ['dumpling', 6.2, 'Ντάμπλινγκς', 'Dumplings', 'Teigtaschen'],
  ['taco', 4.6, 'Τάκο', 'Taco', 'Taco'],
  ['burrito', 6.8, 'Μπουρίτο', 'Burrito', 'Burrito'],
  ['flatbread', 6.1, 'Κεσαντίγια', 'Quesadilla', 'Quesadilla'],
  ['falafel', 6.5, 'Πιάτο φαλάφελ', 'Falafel plate', 'Falafelteller'],
  ['pie', 3.1, 'Χωριάτικη πίτα', 'Country pie', 'Landpita'],
  ['pie', 5.7, 'Κις', 'Quiche', 'Quiche'],
  ['potato', 5.3, 'Ψητή πατάτα', 'Baked potato', 'Ofenkartoffel'],
  ['french-fries', 4.5, 'Πατάτες τηγανητές', 'Fries', 'Pommes'],
  ['pot-of-food', 8.8, 'Κατσαρόλα', 'Stew', 'Eintopf'],
  ['fondue', 9.4, 'Γκρατέν', 'Gratin', 'Gratin'],
  ['oden', 7.1, 'Σουβλάκι', 'Skewer', 'Spieß'],
  ['bento-box', 7.6, 'Κουτί γεύματος', 'Lunch box', 'Lunchbox'],
  ['takeout-box', 8, 'Γουόκ', 'Wok', 'Wok'],
];

/**
 * Has the same shape as BaseDish, but the first element is an id that ends up in the dish id, and
 * the price is an addition to the base price.
 */
type Filling = [id: string, price: number, ...Translations];

/**
 * The ids must be unique within this list, since they alone tell apart the dishes of a section.
 * The names include the word for "with", because they are joined to the base name with just a
 * space, language by language: Pizza and "with tuna & sweetcorn". The sum is rounded to cents, as
 * adding decimal fractions can leave a tail. Calzone with truffle costs 9.50 + 3.40 = 12.90, the
 * highest price here, and a toastie with tomato and basil costs 3, the lowest.
 */
const fillings: Filling[] = [
  ['tomato-basil', 0, 'με ντομάτα & βασιλικό', 'with tomato & basil', 'mit Tomate & Basilikum'],
  ['spinach-feta', 0.6, 'με σπανάκι & φέτα', 'with spinach & feta', 'mit Spinat & Feta'],
  ['mushrooms', 0.5, 'με μανιτάρια', 'with mushrooms', 'mit Champignons'],
  ['four-cheeses', 1.2, 'με τέσσερα τυριά', 'with four cheeses', 'mit vier Käsesorten'],
  ['ham-cheese', 0.8, 'με ζαμπόν & τυρί', 'with ham & cheese', 'mit Schinken & Käse'],
  ['bacon-egg', 1.1, 'με μπέικον & αυγό', 'with bacon & egg', 'mit Speck & Ei'],
  ['chicken', 1.5, 'με κοτόπουλο', 'with chicken', 'mit Hähnchen'],
  ['chicken-pesto', 1.9, 'με κοτόπουλο & πέστο', 'with chicken & pesto', 'mit Hähnchen & Pesto'],
  ['gyros', 1.6, 'με γύρο', 'with gyros', 'mit Gyros'],
  ['sausage', 1.4, 'με λουκάνικο', 'with sausage', 'mit Wurst'],
  ['mince', 1.5, 'με κιμά', 'with minced beef', 'mit Rinderhack'],
  ['salami', 1.2, 'με πικάντικο σαλάμι', 'with spicy salami', 'mit scharfer Salami'],
  ['tuna', 1.6, 'με τόνο & καλαμπόκι', 'with tuna & sweetcorn', 'mit Thunfisch & Mais'],
  ['salmon', 2.8, 'με καπνιστό σολομό', 'with smoked salmon', 'mit Räucherlachs'],
  ['shrimp', 2.9, 'με γαρίδες', 'with shrimps', 'mit Garnelen'],
  ['anchovy', 1.3, 'με αντσούγιες & κάπαρη', 'with anchovies & capers', 'mit Sardellen & Kapern'],
  ['peppers', 0.5, 'με ψητές πιπεριές', 'with roasted peppers', 'mit gerösteter Paprika'],
  ['courgette', 0.5, 'με κολοκυθάκια & δυόσμο', 'with courgettes & mint', 'mit Zucchini & Minze'],
  ['aubergine', 0.7, 'με μελιτζάνα & ταχίνι', 'with aubergine & tahini', 'mit Aubergine & Tahini'],
  ['broccoli', 0.5, 'με μπρόκολο & αμύγδαλα', 'with broccoli & almonds', 'mit Brokkoli & Mandeln'],
  ['avocado', 1.4, 'με αβοκάντο & λάιμ', 'with avocado & lime', 'mit Avocado & Limette'],
  ['chickpeas', 0.4, 'με ρεβίθια & κύμινο', 'with chickpeas & cumin', 'mit Kichererbsen & Kreuzkümmel'],
  ['halloumi', 1.2, 'με χαλούμι', 'with halloumi', 'mit Halloumi'],
  ['goat-honey', 1.7, 'με κατσικίσιο τυρί & μέλι', 'with goat cheese & honey', 'mit Ziegenkäse & Honig'],
  ['truffle', 3.4, 'με τρούφα', 'with truffle', 'mit Trüffel'],
];

/**
 * Chosen by the sum of the zero-based positions of base dish and filling, modulo the length of
 * this list. The first section begins with text 0 and the second with text 1, so neighbouring
 * sections don't start alike. For the second section and the fourth filling, (1 + 3) % 3 = 1
 * selects the market text. The list can grow freely but must not be empty, or the index would be
 * NaN and the description undefined.
 */
const descriptions: Translations[] = [
  ['Φτιάχνεται τη στιγμή που το ζητάς.', 'Made the moment you ask for it.', 'Frisch gemacht, sobald du bestellst.'],
  ['Με υλικά από τη λαϊκή της γειτονιάς.', 'From the market around the corner.', 'Mit Zutaten vom Markt um die Ecke.'],
  [
    'Έρχεται ζεστό, με λίγο ελαιόλαδο και χοντρό αλάτι από πάνω.',
    'Comes hot, with a little olive oil and coarse salt on top.',
    'Kommt heiß, mit etwas Olivenöl und grobem Salz obendrauf.',
  ],
];

/** Forty sections with 25 dishes each, for performance tests. */
export const manySections: Section[] = baseDishes.map(([icon, basePrice, ...base], i) =>
  section(
    `plenty-${i + 1}`,
    base,
    { icon },
    fillings.map(([id, price, ...filling], j) =>
      dish(
        `plenty-${i + 1}-${id}`,
        Math.round((basePrice + price) * 100) / 100,
        [`${base[0]} ${filling[0]}`, `${base[1]} ${filling[1]}`, `${base[2]} ${filling[2]}`],
        { description: descriptions[(i + j) % descriptions.length], picture: icon },
      ),
    ),
  ),
);
