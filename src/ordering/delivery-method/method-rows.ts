import { isMeetingPoint } from '../../core/meeting-point';
import { orderTypeOf } from '../../core/order-type';
import type { Address } from '../../core/records/address';
import type { Store } from '../../core/records/store';
import type { AppState } from '../../core/store/root';
import type { LatLng } from '../../platform/position';
import { storeAddress, storeName } from '../../ui/texts/store-name';
import { addressLatLng, storeLatLng } from '../address/areas';

/** Row below the order type: its address, store, car or table. */
export interface MethodRow {
  icon?: string;
  name?: string;
  text?: string;
  /** Position shown on a map, if the customer has to go there. */
  latLng?: LatLng;
  /** Detail that the row's button changes; undefined for a row without a button. */
  changeableDetail?: 'address' | 'delivering-store' | 'takeaway-store' | 'car' | 'table';
}

interface RowContext {
  store?: Store;
  storeCount: number;
  language: string;
  translate: (key: string) => string;
}

export function methodRows(choice: AppState['deliveryMethodAddress'], context: RowContext): MethodRow[] {
  const { store, storeCount, language, translate } = context;
  const orderType = orderTypeOf(choice.orderPickup, choice.dineIn);
  const { validStores, selectedDineInTable, carTakeAwayPlateNumber, carTakeAwayComments } = choice;
  const name = store && storeName(store, language);
  // Also shows a remembered address that the server hasn't checked yet.
  const address = choice.selectedAddress ?? choice.checkSelectedAddress;

  const rows: (MethodRow | false | undefined)[] = [
    orderType === 'delivery' &&
      (validStores?.length ?? 0) > 1 &&
      !!name && { name, changeableDetail: 'delivering-store' },
    address?.formatted_address ? addressRow(address, translate) : false,
    orderType === 'takeaway' &&
      !!store &&
      !store.doNotShowStoreNameOrderPickup && {
        name,
        text: storeAddress(store, language),
        latLng: storeCount === 1 ? storeLatLng(store) : undefined,
        changeableDetail: storeCount > 1 ? 'takeaway-store' : undefined,
      },
    orderType === 'takeaway' &&
      !!carTakeAwayPlateNumber && {
        name: `${translate('delivery-method-address.car-plate-number')}: ${carTakeAwayPlateNumber}`,
        text: carTakeAwayComments ?? '',
        changeableDetail: 'car',
      },
    orderType === 'dinein' && {
      name,
      text: selectedDineInTable?.name && `${translate('popups.dine-in-modal.table')}: ${selectedDineInTable.name}`,
      changeableDetail: 'table',
    },
  ];
  return rows.filter(row => !!row);
}

function addressRow(address: Address, translate: RowContext['translate']): MethodRow {
  const { formatted_address: text, fixed_address_name } = address;
  if (!isMeetingPoint(address)) return { icon: 'pin', text, changeableDetail: 'address' };
  return {
    icon: 'pin',
    name: [translate('delivery-spot'), fixed_address_name].filter(Boolean).join(' '),
    text,
    latLng: addressLatLng(address),
    changeableDetail: 'address',
  };
}
