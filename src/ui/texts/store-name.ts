import type { Store } from '../../core/records/store';
import { textFor } from './text-for';

type Names = Partial<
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
type NameIn = (store: Names, language: string | null) => string | undefined;

const plain: NameIn = (store, language) => textFor(store.store_name_langs, language, 'el') || store.store_name;
const usual: NameIn = (store, language) => textFor(store.store_name_quenvo, language) || plain(store, language);

const panel: NameIn = (store, language) =>
  textFor(store.store_panel_name_langs, language, 'el') || store.store_name_panel || store.store_name;

const variants = {
  usual,
  /** Without the name made for this app. */
  plain,
  /** Where the customer picks one of several stores from a list. */
  chooser: (store, language) => textFor(store.store_name_quenvo, language) || panel(store, language),
  /** Where it is one of several on a map. */
  panel,
  /** On the cards and buttons that change the store of the catalog. */
  button: (store, language) => textFor(store.store_name_catalog_change_langs, language, 'el') || usual(store, language),
} satisfies Record<string, NameIn>;

/** A store's name as the place that shows it looks for it. */
export const storeName = (store: Names, language: string | null, variant: keyof typeof variants = 'usual') =>
  variants[variant](store, language) ?? '';

/** Where a store is, in the customer's language. */
export const storeAddress = (
  { address, address_langs }: Pick<Store, 'address' | 'address_langs'>,
  language: string | null,
) => textFor(address_langs, language) || address;

/** The numbers of a store, which stand in one text. */
export const telephonesOf = ({ telephone }: Pick<Store, 'telephone'>) =>
  String(telephone ?? '')
    .split(',')
    .flatMap(number => number.trim() || []);
