import type {
  ReservationTable,
  ReservationTableCategory,
  ReservationTableSlot,
} from '../../src/core/records/reservation';
import { texts } from './words';

/** Daily time slot of a table. Guests reserve the whole slot or, if `virtual` is set, any part of it. */
export interface SlotRule extends Pick<ReservationTableSlot, 'virtual' | 'taken' | 'prepay_amount'> {
  /** Start and end, such as "20:00-24:00". */
  hours: string;
}

export interface ReservableTable extends Omit<ReservationTable, 'calendar' | 'availablePeriod' | 'category_name'> {
  slots: SlotRule[];
}

interface ReservationData {
  categories: ReservationTableCategory[];
  tables: ReservableTable[];
}

/** Tables that guests can reserve, by `store_id`. */
export const reservationData: Record<string, ReservationData> = {
  'pondic-grill': {
    categories: [
      { category_id: 'roof', category_name: texts('Ταράτσα', 'Roof terrace', 'Dachterrasse'), position: 2 },
      { category_id: 'hall', category_name: texts('Σάλα', 'Dining room', 'Speisesaal'), position: 1 },
      { category_id: 'none', position: 3 },
    ],
    tables: [
      {
        table_id: 'hall-window',
        category_id: 'hall',
        name: texts('Στο παράθυρο', 'By the window', 'Am Fenster'),
        description: texts(
          'Για δύο, με θέα στην πλατεία.',
          'For two, with a view of the square.',
          'Für zwei, mit Blick auf den Platz.',
        ),
        image: 'croissant-16x9.png',
        seats: 2,
        max_seats: 4,
        prepay_amount: 20,
        slots: [{ hours: '13:00-15:30' }, { hours: '18:00-20:00', prepay_amount: 0 }, { hours: '20:00-23:00' }],
      },
      {
        table_id: 'hall-round',
        category_id: 'hall',
        name: texts('Το στρογγυλό τραπέζι', 'The round table', 'Der runde Tisch'),
        image: 'pizza-16x9.png',
        seats: 4,
        max_seats: 8,
        slots: [{ hours: '12:00-24:00', virtual: true }],
      },
      {
        table_id: 'roof-olive',
        category_id: 'roof',
        name: texts('Κάτω από την ελιά', 'Under the olive tree', 'Unter dem Olivenbaum'),
        image: 'olives-16x9.png',
        seats: 2,
        max_seats: 10,
        prepay_amount: 20,
        slots: [{ hours: '00:00-24:00', virtual: true }],
      },
      {
        table_id: 'roof-corner',
        category_id: 'roof',
        name: texts('Η γωνιά των φίλων', 'The friends’ corner', 'Die Ecke der Freunde'),
        image: 'wine-16x9.png',
        seats: 4,
        max_seats: 6,
        slots: [{ hours: '12:00-20:00' }, { hours: '20:00-24:00', taken: true }],
      },
      {
        table_id: 'bar',
        category_id: 'none',
        name: texts('Στην μπάρα', 'At the bar', 'An der Bar'),
        seats: 3,
        slots: [{ hours: '18:00-24:00', virtual: true }],
      },
    ],
  },
  'pondic-cellar': {
    categories: [{ category_id: 'none', position: 1 }],
    tables: [
      {
        table_id: 'cellar-barrels',
        category_id: 'none',
        name: texts('Ανάμεσα στα βαρέλια', 'Between the barrels', 'Zwischen den Fässern'),
        image: 'wine-16x9.png',
        seats: 2,
        max_seats: 12,
        slots: [{ hours: '19:00-22:00' }],
      },
    ],
  },
};
