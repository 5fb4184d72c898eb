import type { DeliveryArea } from '../../src/core/records/address';
import type { DineInTable, FixedPointAddress } from '../../src/core/records/delivery';

/** Dine-in tables by `store_id`. */
export const tables: Record<string, DineInTable[]> = {
  'pondic-grill': [
    { table_id: 'grill-1', name: 'Τραπέζι 1' },
    { table_id: 'grill-2', name: 'Τραπέζι 2' },
    { table_id: 'grill-3', name: 'Τραπέζι 3' },
    { table_id: 'grill-roof', name: 'Ταράτσα', alt_dinein: true },
  ],
  'pondic-cafe': [
    { table_id: 'cafe-window', name: 'Στο παράθυρο' },
    { table_id: 'cafe-garden', name: 'Στην αυλή' },
    // Guests at this table order with the shared account of `connected_mobile`.
    { table_id: 'cafe-bar', name: 'Στην μπάρα', connected_mobile: '6900000009' },
  ],
  'talvero-cafe': [{ table_id: 'talvero-1', name: 'Το μεγάλο τραπέζι' }],
};

/** Mobile numbers of the shared accounts of tables. */
export const tableAccounts = Object.values(tables).flatMap(storeTables =>
  storeTables.flatMap(({ connected_mobile }) => connected_mobile ?? []),
);

const meetingPoint = (
  id: string,
  name: string,
  formatted_address: string,
  lat: number,
  lng: number,
): FixedPointAddress => ({
  fixed_address_id: id,
  name,
  type: 'meeting_point',
  address: { address_id: `address-${id}`, formatted_address, userLat: lat, userLng: lng },
});

export const meetingPoints: FixedPointAddress[] = [
  meetingPoint('stadium-gate', 'Πύλη του σταδίου', 'Πλατεία Σταδίου 1, Αθήνα', 37.9688, 23.7402),
  meetingPoint('park-kiosk', 'Περίπτερο του πάρκου', 'Λεωφόρος Πάρκου 20, Αθήνα', 37.9735, 23.7395),
  meetingPoint('ferry', 'Προβλήτα', 'Ακτή Φάρου 5, Πειραιάς', 37.9429, 23.6466),
];

/** Delivery areas of about 100 metres around the meeting points. No store delivers to the meeting point `ferry`. */
export const meetingAreas: DeliveryArea[] = meetingPoints
  .filter(({ fixed_address_id }) => fixed_address_id !== 'ferry')
  .map(({ fixed_address_id, name, address }, i) => {
    const [lat, lng, distance] = [Number(address?.userLat), Number(address?.userLng), 0.001];
    const corners = [
      [lat - distance, lng - distance],
      [lat - distance, lng + distance],
      [lat + distance, lng + distance],
      [lat + distance, lng - distance],
    ];
    return {
      timestamp: `170000000040${i}`,
      active: true,
      boundaries: corners
        .flat()
        .map(degrees => degrees.toFixed(4))
        .join(),
      minOrder: '5.00',
      deliveryCost: 0,
      fixed_address_id,
      fixedAddressName: name,
      address: { userLat: lat, userLng: lng },
    };
  });
