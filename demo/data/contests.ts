/*
 * Creates sample raffles whose dates are computed from the given time, so that their states stay
 * the same whenever the demo runs. Each call builds new objects, so a caller can change its list
 * without affecting a later call. The running and the later raffle both have the status `active`;
 * only their dates distinguish them.
 */
import { TZDate } from '@date-fns/tz';
import { addDays, startOfDay } from 'date-fns';
import type { Contest } from '../../src/core/records/contest';

/** Returns one raffle that is running, one that begins later, and one that has winners. */
export function contestsAt(now: number): Contest[] {
  // `TZDate` carries the Athens time zone through `addDays` and `startOfDay`, so the result is
  // midnight in Athens wherever the server runs, and the plus sign turns it into milliseconds.
  // Counting calendar days instead of 24-hour blocks keeps it at midnight when the clocks change:
  // from 30 March 2024, 15:00, two days lead to 1 April, 00:00, which is only 32 hours later.
  const daysFromNow = (days: number) => +startOfDay(addDays(new TZDate(now, 'Europe/Athens'), days));
  // The first raffle ends at the very midnight at which the second begins, since both use day 20.
  // In the last one, `gift` of a winner repeats the gift's title instead of its `gift_id`, so a
  // new title must be entered in both places. Lottery numbers are strings, which keeps the leading
  // zeros.
  return [
    {
      contest_id: 'grill-and-coffee',
      title: 'Κάρβουνο και καφές',
      short_description: 'Κάθε παραγγελία φέρνει συμμετοχές για τρία δώρα.',
      long_description:
        '<p>Μαζέψτε όσες <b>συμμετοχές</b> θέλετε ως την τελευταία μέρα: κάθε συμμετοχή γίνεται ένας λαχνός.</p>',
      status: 'active',
      activeFrom: daysFromNow(-10),
      activeTo: daysFromNow(20),
      show_gifts_names: true,
      collection_methods: [{ fromOrders: true, amount_ratio: 5, fromPoints: true, points_ratio: 20 }],
      gifts: [
        {
          gift_id: 'barbecue',
          title: 'Βραδιά στη σχάρα',
          description: 'Μια πιατέλα για έξι, με ό,τι πίνετε.',
          image: 'party-platter.png',
        },
        {
          gift_id: 'coffee',
          title: 'Καφές για έναν μήνα',
          description: 'Κάθε πρωί ένας φρέντο, κερασμένος.',
          image: 'freddo-cappuccino.png',
        },
        { gift_id: 'surprise', title: 'Μια έκπληξη', description: 'Ό,τι χωρά σε ένα κουτί.' },
      ],
    },
    {
      contest_id: 'long-table',
      title: 'Το μεγάλο τραπέζι',
      short_description: 'Ένα τραπέζι για δέκα, σε όποιο μαγαζί μας θέλετε.',
      status: 'active',
      activeFrom: daysFromNow(20),
      activeTo: daysFromNow(50),
      collection_methods: [{ fromOrders: true, amount_ratio: 10 }],
      gifts: [{ gift_id: 'table', title: 'Τραπέζι για δέκα', image: 'mixed-grill.png' }],
    },
    {
      contest_id: 'year-of-pizza',
      title: 'Πίτσα για έναν χρόνο',
      short_description: 'Οι λαχνοί κληρώθηκαν. Συγχαρητήρια!',
      long_description: '<p>Τα δώρα παραλαμβάνονται από το μαγαζί μας στο Κουκάκι.</p>',
      status: 'completed',
      activeFrom: daysFromNow(-60),
      activeTo: daysFromNow(-30),
      collection_methods: [{ fromOrders: true, amount_ratio: 10 }],
      gifts: [
        { gift_id: 'pizza', title: 'Μια πίτσα κάθε εβδομάδα', image: 'pizza-special.png' },
        { gift_id: 'dessert', title: 'Λουκουμάδες για όλη την παρέα', image: 'loukoumades.png' },
      ],
      winners_fileName: 'year-of-pizza-winners.json',
      winners: [
        { type: 'winner_1', lottery_number: '0107', mobile: '6912345678', gift: 'Μια πίτσα κάθε εβδομάδα' },
        { type: 'winner_2', lottery_number: '0231', mobile: '6987654321', gift: 'Λουκουμάδες για όλη την παρέα' },
        { type: 'alternate_1', lottery_number: '0318', mobile: '6911223344', gift: 'Μια πίτσα κάθε εβδομάδα' },
      ],
    },
  ];
}
