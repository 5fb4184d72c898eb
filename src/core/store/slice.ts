import { Action } from '@ngrx/store';
import { orderBy, pick } from 'es-toolkit';

type Reduce<S, P> = (state: S, payload: P) => S;
type Item<L> = NonNullable<L> extends readonly (infer T)[] ? T : never;
type ListField<S> = { [K in keyof S]: NonNullable<S[K]> extends readonly unknown[] ? K : never }[keyof S];
type NullableField<S> = { [K in keyof S]: null extends S[K] ? K : never }[keyof S];

/** Class of an action: `new SetUser(customer)` creates the action, `SetUser.type` is its type. */
export type ActionClass<P> = { readonly type: string } & ([P] extends [void]
  ? new () => Action
  : new (payload: P) => Action & { payload: P });

/** Returns null, as the initial value of a field whose type is `T | null`. */
export const nil = <T>(): T | null => null;
/** Returns false, as the initial value of a flag that becomes null when an action clears it. */
export const clearableFlag = (): boolean | null => false;

/** Returns the list with `item` merged into the first entry for which `isSame` returns true, or appended. */
export const upsertBy = <T>(list: readonly T[] | null, item: Partial<T>, isSame: (old: T) => boolean): T[] => {
  const index = list?.findIndex(isSame) ?? -1;
  if (!list || index < 0) return [...(list ?? []), item as T];
  return list.map((old, i) => (i === index ? Object.assign({}, old, item) : old));
};

export const removeFirst = <T>(list: readonly T[] | null, matches: (old: T) => boolean): T[] => {
  const index = list?.findIndex(matches) ?? -1;
  return (list ?? []).filter((_, i) => i !== index);
};

/**
 * Returns the list with `item` merged into the entry that has equal `keys`, compared as text. If there is none, inserts
 * `item` by `timestamp`, newest first.
 */
export const mergeNewestFirst = <T extends { timestamp: number | string }>(
  list: readonly T[],
  item: T,
  ...keys: (keyof T)[]
): T[] => {
  const isSame = (old: T) => keys.every(key => `${old[key]}` === `${item[key]}`);
  if (list.some(isSame)) return upsertBy(list, item, isSame);
  return orderBy([...list, item], [entry => Number(entry.timestamp)], ['desc']);
};

const registeredTypes = new Set<string>();

/** Creates a slice of the state with these initial values. Its methods register one action each. */
export function slice<S extends object>(initial: S) {
  // Each action has its own payload type, which a map of all actions can't express.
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
    /** Registers an action with its own reducer. */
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
    /**
     * Registers an action that removes the first item whose `key` equals the payload. If the list becomes empty, the
     * field gets its initial value.
     */
    remove: <K extends ListField<S>, Key extends keyof Item<S[K]>>(type: string, field: K, key: Key) =>
      on<Item<S[K]>[Key]>(type, (state, value) => {
        const list = state[field] as Item<S[K]>[] | null;
        const remaining = removeFirst(list, item => item[key] === value);
        if (remaining.length === (list?.length ?? 0)) return state;
        return { ...state, [field]: remaining.length ? remaining : initial[field] };
      }),
    /**
     * Resets fields to their initial values whenever an action of another slice is dispatched:
     * `orders.resetOn(ClearUser, 'ordersArray')` removes the orders at sign-out. Without `fields`, resets all fields.
     */
    resetOn: (actionClass: { readonly type: string }, ...fields: (keyof S)[]): void => {
      if (reducers.has(actionClass.type)) throw new Error(`Slice handles the action type twice: ${actionClass.type}`);
      reducers.set(actionClass.type, state => (fields.length ? { ...state, ...pick(initial, fields) } : initial));
    },
    /** Logs errors and keeps the state, because an error thrown here would stop the whole NgRx store. */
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
