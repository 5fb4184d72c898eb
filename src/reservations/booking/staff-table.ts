import type { DineInTable } from '../../core/records/delivery';
import type { ArtistTable } from '../../core/records/reservation';

type Bookable = ArtistTable & Required<Pick<ArtistTable, 'dinein_table' | 'dinein_table_id' | 'user'>>;

export const isBookable = (artist: ArtistTable): artist is Bookable =>
  !!artist.dinein_table && !!artist.dinein_table_id && !!artist.user;

/** Returns the table that represents a staff member in an order. */
export const tableOf = ({ table_id, name, dinein_table, user }: Bookable): DineInTable => ({
  ...dinein_table,
  reservation_table_id: table_id,
  ...(user.name && { user_name: { ...name, el: user.name } }),
});
