import { dish, section } from './format';

/** In the file, but not for every eye. */
export const unseen = [
  section('trials', ['Δοκιμές κουζίνας', 'Kitchen trials', 'Küchenversuche'], { hidden: true, showInDevMode: true }, [
    dish('trial-pizza', 11, ['Πίτσα με σύκα', 'Fig pizza', 'Feigenpizza'], { picture: 'pizza' }),
  ]),
  section('table-only', ['Κατάλογος τραπεζιού', 'Table menu', 'Tischkarte'], { showOnlyInQRCatalog: true }, [
    dish('bread-basket', 1, ['Ψωμί', 'Bread', 'Brot'], { picture: 'bread' }),
  ]),
  section('winter', ['Χειμωνιάτικα', 'Winter dishes', 'Wintergerichte'], { activeTotal: false }, [
    dish('chestnuts', 4, ['Κάστανα', 'Chestnuts', 'Maronen'], { picture: 'chestnut' }),
  ]),
];
