import { grillNearby } from '../areas';
import { checkbox, choice, dish, section } from './format';

/** Section whose dishes are shown as large pictures without text. */
export const desserts = section(
  'desserts',
  ['Γλυκά', 'Desserts', 'Desserts'],
  { icon: 'cake', sliderDesign: true, sliderDesignOnlyImage: true },
  [
    dish('ice-cream', 5.4, ['Παγωτό, τρεις μπάλες', 'Ice cream, three scoops', 'Eis, drei Kugeln'], {
      description: [
        'Φτιαγμένο εδώ, κάθε πρωί. Διάλεξε τις τρεις σου.',
        'Made here, every morning. Choose your three.',
        'Jeden Morgen hier gemacht. Such dir drei aus.',
      ],
      options: [
        checkbox(
          'scoops',
          ['Μπάλες', 'Scoops', 'Kugeln'],
          { is_require: true, minChoices: '3', maxChoices: '3', always_open: true, quantityInChoices: true },
          [
            choice('vanilla', ['Βανίλια Μαδαγασκάρης', 'Madagascar vanilla', 'Madagaskar-Vanille'], 0, {
              picture: 'ice-cream',
            }),
            choice('chocolate', ['Μαύρη σοκολάτα', 'Dark chocolate', 'Dunkle Schokolade'], 0, { picture: 'chocolate' }),
            choice('strawberry', ['Φράουλα', 'Strawberry', 'Erdbeere'], 0, { picture: 'strawberry' }),
            choice('pistachio', ['Φιστίκι Αιγίνης', 'Aegina pistachio', 'Ägina-Pistazie'], 0.6),
          ],
        ),
        checkbox('syrup', ['Σιρόπι', 'Syrup', 'Sirup'], { autoOpenOption: true, maxChoices: '1' }, [
          choice('caramel', ['Αλμυρή καραμέλα', 'Salted caramel', 'Salzkaramell'], 0.5),
          choice('cherry', ['Βύσσινο', 'Sour cherry', 'Sauerkirsche'], 0.5),
        ]),
      ],
      tags: ['frozen', 'veg'],
    }),
    dish('galaktoboureko', 4.2, ['Γαλακτομπούρεκο', 'Galaktoboureko', 'Galaktoboureko'], {
      description: [
        'Τραγανό φύλλο, ζεστή κρέμα και σιρόπι με λεμόνι.',
        'Crisp pastry, warm custard and lemon syrup.',
        'Knuspriger Teig, warme Creme und Zitronensirup.',
      ],
      options: [
        checkbox('gift', ['Κουτί δώρου', 'Gift box', 'Geschenkbox'], { pickup: true }, [
          choice('box', ['Με κορδέλα', 'With a ribbon', 'Mit Schleife'], 1),
        ]),
      ],
      tags: ['custom_tag_1', 'custom_tag_2'],
    }),
    dish('souffle', 5.9, ['Σουφλέ σοκολάτας', 'Chocolate soufflé', 'Schokoladensoufflé'], {
      description: [
        'Ταξιδεύει μόνο κοντά, για να φτάσει με την καρδιά του λιωμένη.',
        'Travels only nearby, so that its heart arrives molten.',
        'Reist nur in die Nähe, damit sein Kern flüssig ankommt.',
      ],
      validProductDeliveryAreas: [{ timestamp: grillNearby.timestamp }],
      options: [
        checkbox('plate', ['Το πιάτο', 'The plate', 'Der Teller'], { always_open: true }, [
          choice('wish', ['Με αφιέρωση', 'With a dedication', 'Mit Widmung'], 0.5, { showsOptions: ['dedication'] }),
        ]),
        {
          key: 'dedication',
          type: 'field',
          title: ['Η αφιέρωση', 'The dedication', 'Die Widmung'],
          is_require: true,
          choices: [],
        },
      ],
    }),
    dish('loukoumades', 4.5, ['Λουκουμάδες', 'Honey doughnuts', 'Honigkrapfen'], {
      description: [
        'Δέκα χρυσές μπουκιές με μέλι, κανέλα και καρύδι.',
        'Ten golden bites with honey, cinnamon and walnut.',
        'Zehn goldene Bissen mit Honig, Zimt und Walnuss.',
      ],
      squareImageDesign: true,
      tags: ['veg', 'popular'],
    }),
    dish('birthday-cake', 28, ['Τούρτα γενεθλίων', 'Birthday cake', 'Geburtstagstorte'], {
      description: [
        'Για δώδεκα, με φρέσκες φράουλες. Τη φτιάχνουμε από σήμερα για αύριο.',
        'For twelve, with fresh strawberries. Ordered today, made for tomorrow.',
        'Für zwölf, mit frischen Erdbeeren. Heute bestellt, für morgen gemacht.',
      ],
      fromTomorrow: true,
    }),
  ],
);
