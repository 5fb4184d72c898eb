import type { ArtistTable } from '../../src/core/records/reservation';
import { texts } from './words';

export interface StaffMember extends Omit<ArtistTable, 'dates'> {
  /** Product ids of the services that this person offers. */
  services: string[];
  /** Working hours, such as "10:00-14:00". */
  hours: string[];
  /** Fixed start times; `undefined` if services can start in any time slot of `hours`. */
  fixedStartTimes?: string[];
}

const staffMember = (
  id: string,
  el: string,
  en: string,
  otherFields: Omit<StaffMember, 'table_id' | 'name'>,
): StaffMember => ({
  table_id: id,
  name: texts(el, en, en),
  user: { name: el },
  dinein_table: { table_id: `table-${id}`, name: el },
  dinein_table_id: `table-${id}`,
  ...otherFields,
});

/** Staff by `store_id`. */
export const staff: Record<string, StaffMember[]> = {
  'orlinda-cafe': [
    staffMember('mara', 'Μάρα', 'Mara', {
      services: ['barista-lesson', 'bread-lesson', 'cookie-lesson'],
      hours: ['10:00-14:00', '16:00-20:00'],
      img: 'woman-cook.png',
      reviewStar: 4.8,
    }),
    staffMember('stelios', 'Στέλιος', 'Stelios', {
      services: ['barista-lesson'],
      hours: ['12:00-20:00'],
      fixedStartTimes: ['12:00', '14:15', '16:30'],
      img: 'man-cook.png',
      reviewStar: 4.5,
    }),
    // Customers can't book this person, who has no user account yet.
    staffMember('iris', 'Ίρις', 'Iris', { services: ['barista-lesson', 'bread-lesson'], hours: [], user: undefined }),
  ],
  'orlinda-cellar': [
    staffMember('danae', 'Δανάη', 'Danae', {
      services: ['wine-tasting'],
      hours: ['17:00-22:00'],
      img: 'woman-red-hair.png',
      reviewStar: 5,
    }),
  ],
};
