import type { DeliveryArea } from '../../src/core/records/address';

/** Corners (latitude, longitude) that neighbouring areas share, so that there is no gap between the areas. */
const corner = {
  filopappou: '37.9560,23.7150',
  thiseio: '37.9760,23.7160',
  omonia: '37.9775,23.7290',
  stadium: '37.9660,23.7370',
  neosKosmos: '37.9560,23.7300',
  lycabettus: '37.9790,23.7480',
  square: '37.9760,23.7385',
  patission: '38.0100,23.7280',
  attikoAlsos: '38.0110,23.7480',
};

/** Delivery area close to the store `pondic-grill`. */
export const grillNearby: DeliveryArea = {
  timestamp: '1700000000101',
  active: true,
  boundaries: [
    corner.filopappou,
    corner.thiseio,
    corner.omonia,
    corner.square,
    corner.stadium,
    corner.neosKosmos,
  ].join(),
  fillColor: '#e8742c',
  strokeColor: '#b4531a',
  fillOpacity: '0.25',
  minOrder: '10.00',
  deliveryCost: '2,45',
  free_delivery_over_amount: 20,
};

/** Delivery area west of `grillNearby`. The delivery charge depends on the distance. */
export const grillWest: DeliveryArea = {
  timestamp: '1700000000102',
  active: true,
  boundaries: [
    corner.filopappou,
    corner.thiseio,
    '37.9770,23.6980',
    '37.9480,23.6960',
    '37.9440,23.7180',
    corner.neosKosmos,
  ].join(),
  fillColor: '#f0b429',
  strokeColor: '#a87400',
  minOrder: '15.00',
  deliveryCost: '0.50',
  delivery_cost_per_kilometer_active: true,
  step_active: true,
  step_distance: 500,
  charge_after_distance: 1000,
  fixed_charge: '2.00',
  distance_charge_type: 'levels',
  comment: 'Σε ισοθερμικό κουτί.',
};

/** Delivery area of the café. It overlaps with `grillNearby`, so both stores deliver to some addresses. */
export const cafeArea: DeliveryArea = {
  timestamp: '1700000000201',
  active: true,
  boundaries: [
    '37.9690,23.7300',
    corner.omonia,
    corner.lycabettus,
    '37.9720,23.7620',
    '37.9580,23.7560',
    '37.9580,23.7400',
    corner.stadium,
  ].join(),
  fillColor: '#6b8f71',
  strokeColor: '#3f6146',
  minOrder: '5.00',
  deliveryCost: '1.00',
};

export const marketNorth: DeliveryArea = {
  timestamp: '1700000000301',
  active: true,
  boundaries: [
    corner.omonia,
    corner.thiseio,
    '37.9900,23.7150',
    corner.patission,
    corner.attikoAlsos,
    '37.9900,23.7500',
    corner.lycabettus,
  ].join(),
  fillColor: '#3d7ea6',
  strokeColor: '#245a7c',
  minOrder: '12.00',
  deliveryCost: '0',
};

/** Area to which the market delivers on three days a week. */
export const marketHills: DeliveryArea = {
  timestamp: '1700000000302',
  active: true,
  boundaries: [corner.patission, corner.attikoAlsos, '38.0270,23.7560', '38.0260,23.7300'].join(),
  fillColor: '#8367c7',
  strokeColor: '#5a3fa0',
  minOrder: '25.00',
  deliveryCost: '2.00',
  showSchedule: true,
  scheduleArray: [
    { day: 'Τρίτη', schedule: '10:00 - 20:00' },
    { day: 'Πέμπτη', schedule: '10:00 - 20:00' },
    { day: 'Σάββατο', schedule: '09:00 - 15:00' },
  ],
  scheduleComment: 'Τρίτη, Πέμπτη και Σάββατο.',
};

/** Inactive area, which the app must ignore. */
export const marketSeaside: DeliveryArea = {
  timestamp: '1700000000303',
  active: false,
  boundaries: '37.9440,23.7180,37.9300,23.7000,37.9200,23.7200,37.9400,23.7350',
  minOrder: '40.00',
};

/** Delivery area of the cellar in the old format, which `deliveryAreas` replaced. */
export const cellarBoundary = '37.9790,23.7480,37.9860,23.7500,37.9850,23.7600,37.9760,23.7590';
