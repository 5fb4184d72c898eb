import type { ArtistTable } from '../../src/core/records/reservation';
import { texts } from './words';

export interface StaffMember extends Omit<ArtistTable, 'dates'> {
  /** The services that they give. */
  services: string[];
  /** When they work: "10:00-14:00". */
  hours: string[];
  /** Some begin at their own hours only. */
  begins?: string[];
}

const member = (id: string, el: string, en: string, rest: Omit<StaffMember, 'table_id' | 'name'>): StaffMember => ({
  table_id: id,
  name: texts(el, en, en),
  user: { name: el },
  dinein_table: { table_id: `table-${id}`, name: el },
  dinein_table_id: `table-${id}`,
  ...rest,
});

/** By store. */
export const staff: Record<string, StaffMember[]> = {
  'orlinda-cafe': [
    member('mara', 'Μάρα', 'Mara', {
      services: ['barista-lesson', 'bread-lesson', 'cookie-lesson'],
      hours: ['10:00-14:00', '16:00-20:00'],
      img: 'woman-cook.png',
      reviewStar: 4.8,
    }),
    member('stelios', 'Στέλιος', 'Stelios', {
      services: ['barista-lesson'],
      hours: ['12:00-20:00'],
      begins: ['12:00', '14:15', '16:30'],
      img: 'man-cook.png',
      reviewStar: 4.5,
    }),
    // Has yet to get an account.
    member('iris', 'Ίρις', 'Iris', { services: ['barista-lesson', 'bread-lesson'], hours: [], user: undefined }),
  ],
  'orlinda-cellar': [
    member('danae', 'Δανάη', 'Danae', {
      services: ['wine-tasting'],
      hours: ['17:00-22:00'],
      img: 'woman-red-hair.png',
      reviewStar: 5,
    }),
  ],
};
