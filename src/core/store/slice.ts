import { Action } from '@ngrx/store';
import { orderBy, pick } from 'es-toolkit';

type Reduce<S, P> = (state: S, payload: P) => S;
type Item<L> = NonNullable<L> extends readonly (infer T)[] ? T : never;
type ListField<S> = { [K in keyof S]: NonNullable<S[K]> extends readonly unknown[] ? K : never }[keyof S];
type NullableField<S> = { [K in keyof S]: null extends S[K] ? K : never }[keyof S];

/** A payload class: `new SetUser(customer)` makes the action, `SetUser.type` is its type text. */
export type ActionClass<P> = { readonly type: string } & ([P] extends [void]
  ? new () => Action
  : new (payload: P) => Action & { payload: P });

/** A field that starts as null. */
export const nil = <T>(): T | null => null;
/** A flag that starts false and becomes null once cleared. */
export const clearableFlag = (): boolean | null => false;

/** Merges an item into the first one with the same key, in place, or appends it. */
export const upsertBy = <T>(list: readonly T[] | null, item: Partial<T>, isSame: (old: T) => boolean): T[] => {
  const index = list?.findIndex(isSame) ?? -1;
  if (!list || index < 0) return [...(list ?? []), item as T];
  return list.map((old, i) => (i === index ? Object.assign({}, old, item) : old));
};

/** Removes the first item that matches; the others keep their order. */
export const removeFirst = <T>(list: readonly T[] | null, matches: (old: T) => boolean): T[] => {
  const index = list?.findIndex(matches) ?? -1;
  return (list ?? []).filter((_, i) => i !== index);
};

/** Merges an item that the server reports into the one with the same keys, in place; a new one joins by its time, newest first. */
export const mergeNewestFirst = <T extends { timestamp: number | string }>(
  list: readonly T[],
  item: T,
  ...keys: (keyof T)[]
): T[] => {
  const isSame = (old: T) => keys.every(key => old[key] === item[key]);
  if (list.some(isSame)) return upsertBy(list, item, isSame);
  return orderBy([...list, item], [entry => Number(entry.timestamp)], ['desc']);
};

const registeredTypes = new Set<string>();

/** One slice of the state: its fields with their start values, then one line for each action. */
export function slice<S extends object>(initial: S) {
  // Each payload has its own type; the table only hands it from the class to its rule.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  const reducers = new Map<string, Reduce<S, any>>();

  const on = <P = void>(type: string, reduce: Reduce<S, P>): ActionClass<P> => {
    if (registeredTypes.has(type)) throw new Error(`Action type registered twice: ${type}`);
    registeredTypes.add(type);
    reducers.set(type, reduce);
    return class {
      static readonly type = type;
      readonly type = type;
      constructor(readonly payload?: P) {}
    } as unknown as ActionClass<P>;
  };

  return {
    /** An action with a rule of its own. */
    on,
    set: <K extends keyof S>(type: string, field: K) =>
      on<S[K]>(type, (state, value) => ({ ...state, [field]: value })),
    clear: (type: string, ...fields: NullableField<S>[]) =>
      on(type, state => ({ ...state, ...Object.fromEntries(fields.map(field => [field, null])) })),
    upsert: <K extends ListField<S>, Key extends keyof Item<S[K]>>(type: string, field: K, key: Key) =>
      on<Pick<Item<S[K]>, Key> & Partial<Item<S[K]>>>(type, (state, item) => ({
        ...state,
        [field]: upsertBy<Item<S[K]>>(state[field] as Item<S[K]>[] | null, item, old => old[key] === item[key]),
      })),
    /** Removes the first item with the key; an emptied list becomes what the field started with, null or an empty list. */
    remove: <K extends ListField<S>, Key extends keyof Item<S[K]>>(type: string, field: K, key: Key) =>
      on<Item<S[K]>[Key]>(type, (state, value) => {
        const list = state[field] as Item<S[K]>[] | null;
        const rest = removeFirst(list, item => item[key] === value);
        if (rest.length === (list?.length ?? 0)) return state;
        return { ...state, [field]: rest.length ? rest : initial[field] };
      }),
    /**
     * Fields start afresh on an action of another slice, all of them when none is named:
     * `orders.resetOn(ClearUser, 'ordersArray')` leaves no order of one customer for the next.
     */
    resetOn: (actionClass: { readonly type: string }, ...fields: (keyof S)[]): void => {
      if (reducers.has(actionClass.type)) throw new Error(`Slice handles the action type twice: ${actionClass.type}`);
      reducers.set(actionClass.type, state => (fields.length ? { ...state, ...pick(initial, fields) } : initial));
    },
    /** A payload that its rule can't bear changes nothing: a rule that throws would end the whole store. */
    reducer: (state: S = initial, action: Action & { payload?: unknown }): S => {
      try {
        return reducers.get(action.type)?.(state, action.payload) ?? state;
      } catch (error) {
        console.error(action.type, error);
        return state;
      }
    },
  };
}
