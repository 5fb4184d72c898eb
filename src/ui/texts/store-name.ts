import type { Store } from '../../core/records/store';
import { textFor } from './text-for';

type StoreNames = Partial<
  Pick<
    Store,
    | 'store_name'
    | 'store_name_langs'
    | 'store_name_quenvo'
    | 'store_name_panel'
    | 'store_panel_name_langs'
    | 'store_name_catalog_change_langs'
  >
>;
type GetName = (store: StoreNames, language: string | null) => string | undefined;

const plainName: GetName = (store, language) => textFor(store.store_name_langs, language, 'el') || store.store_name;
const usualName: GetName = (store, language) =>
  textFor(store.store_name_quenvo, language) || plainName(store, language);

const panelName: GetName = (store, language) =>
  textFor(store.store_panel_name_langs, language, 'el') || store.store_name_panel || store.store_name;

const variants = {
  usual: usualName,
  /** Ignores `store_name_quenvo`, the name made for this app. */
  plain: plainName,
  /** For lists in which the customer selects a store. */
  chooser: (store, language) => textFor(store.store_name_quenvo, language) || panelName(store, language),
  /** For maps with several stores. */
  panel: panelName,
  /** For cards and buttons that change the store of the catalog. */
  button: (store, language) =>
    textFor(store.store_name_catalog_change_langs, language, 'el') || usualName(store, language),
} satisfies Record<string, GetName>;

/** Returns the name of a store; `variant` depends on where it is shown. */
export const storeName = (store: StoreNames, language: string | null, variant: keyof typeof variants = 'usual') =>
  variants[variant](store, language) ?? '';

/** Returns the address of a store, in the customer's language if there is a translation. */
export const storeAddress = (
  { address, address_langs }: Pick<Store, 'address' | 'address_langs'>,
  language: string | null,
) => textFor(address_langs, language, 'el') || address;

/** Returns the phone numbers of a store, which are separated by commas in one field. */
export const telephonesOf = ({ telephone }: Pick<Store, 'telephone'>) =>
  String(telephone ?? '')
    .split(',')
    .flatMap(number => number.trim() || []);
