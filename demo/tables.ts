import { randomBytes } from 'node:crypto';
import type { DineInTable } from '../src/core/records/delivery';
import type { Call } from './call';
import { tables } from './data/places';
import { staff } from './data/staff';
import { issueToken } from './sign-in';
import type { DemoState } from './state';
import { findStore } from './store-online';

const keyLife = 10 * 60_000;

/** Lets the device that asked for the tables of a store sign in at one of them. */
export interface TableKey {
  store_id: string;
  until: number;
}

const refused = { success: false, comment_id: 'general_error' };

export const findTable = (store_id?: string | null, table_id?: unknown): DineInTable | undefined =>
  [
    ...(tables[store_id ?? ''] ?? []),
    // A member of the staff who gives a service stands for a table.
    ...(staff[store_id ?? ''] ?? []).flatMap(({ dinein_table }) => dinein_table ?? []),
  ].find(table => table.table_id === table_id);

export function dineInTables({ body, state, now }: Call<{ store_id?: string }>) {
  const { store_id = '' } = body;
  const store = findStore(store_id);
  if (!store) return refused;
  const onlyDineInAuth = randomBytes(16).toString('base64url');
  state.tableKeys.set(onlyDineInAuth, { store_id, until: now + keyLife });
  return { success: true, tables: (store.dinein && tables[store_id]) || [], onlyDineInAuth };
}

interface TableSignIn {
  store_id?: string;
  table_id?: unknown;
  mobile?: unknown;
  auth_key?: unknown;
}

/** Only for accounts that exist for a table: a mobile number alone must open no other. */
export function tableSignIn({ body, state, now }: Call<TableSignIn>) {
  const { store_id, table_id, mobile } = body;
  const account = findTable(store_id, table_id)?.connected_mobile;
  const fits = account && account === mobile && state.customers.get(account)?.only_dinein;
  return fits && useKey(state, body, now) ? { success: true, token: issueToken(state, account, now) } : refused;
}

function useKey({ tableKeys }: DemoState, { auth_key, store_id }: TableSignIn, now: number) {
  const key = tableKeys.get(String(auth_key));
  tableKeys.delete(String(auth_key));
  return !!key && key.store_id === store_id && now < key.until;
}

/** What the code on a table says. */
export const tableCode = (table_id: string) => `https://pondic.example/t/${table_id}`;

/** Where such a code leads; what is none of them leads nowhere. */
export function expandCode({ body }: Call<{ bitlyUrl?: unknown }>) {
  for (const [store_id, ofStore] of Object.entries(tables)) {
    const table = ofStore.find(({ table_id }) => tableCode(table_id) === body.bitlyUrl);
    if (!table) continue;
    const link = new URLSearchParams({ event: 'dinein-table', table_id: table.table_id, store_id });
    return { success: true, finalUrl: `https://pondic.example/open?${link}` };
  }
  return refused;
}
