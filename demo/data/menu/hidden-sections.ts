import { dish, section } from './format';

/** Sections that the catalog's file contains, but the app hides from customers. */
export const hiddenSections = [
  section('trials', ['Δοκιμές κουζίνας', 'Kitchen trials', 'Küchenversuche'], { hidden: true, showInDevMode: true }, [
    dish('trial-pizza', 11, ['Πίτσα με σύκα', 'Fig pizza', 'Feigenpizza'], {
      description: ['Θα δούμε.', 'We shall see.', 'Mal sehen.'],
      picture: 'pizza',
    }),
  ]),
  section('table-only', ['Κατάλογος τραπεζιού', 'Table menu', 'Tischkarte'], { showOnlyInQRCatalog: true }, [
    dish('bread-basket', 1, ['Ψωμί', 'Bread', 'Brot'], {
      description: ['Με λάδι και ελιές.', 'With oil and olives.', 'Mit Öl und Oliven.'],
      picture: 'bread',
    }),
  ]),
  section('winter', ['Χειμωνιάτικα', 'Winter dishes', 'Wintergerichte'], { activeTotal: false }, [
    dish('chestnuts', 4, ['Κάστανα', 'Chestnuts', 'Maronen'], {
      description: ['Στα κάρβουνα.', 'Over charcoal.', 'Über Holzkohle.'],
      picture: 'chestnut',
    }),
  ]),
];
