import { randomBytes } from 'node:crypto';
import type { DineInTable } from '../src/core/records/delivery';
import type { ApiCall } from './call';
import { tables } from './data/places';
import { staff } from './data/staff';
import { issueToken } from './sign-in';
import type { DemoState } from './state';
import { findStore } from './store-online';

const keyLifetime = 10 * 60_000;

/** Single-use key for signing in at a table. Each device receives one when it loads the store's tables. */
export interface TableKey {
  store_id: string;
  expiresAt: number;
}

const errorResponse = { success: false, comment_id: 'general_error' };

export const findTable = (store_id?: string | null, table_id?: unknown): DineInTable | undefined =>
  [
    ...(tables[store_id ?? ''] ?? []),
    // Orders of booked services contain no real table, but the `dinein_table` of the staff member.
    ...(staff[store_id ?? ''] ?? []).flatMap(({ dinein_table }) => dinein_table ?? []),
  ].find(table => table.table_id === table_id);

export function dineInTables({ body, state, now }: ApiCall<{ store_id?: string }>) {
  const { store_id = '' } = body;
  const store = findStore(store_id);
  if (!store) return errorResponse;
  const onlyDineInAuth = randomBytes(16).toString('base64url');
  state.tableKeys.set(onlyDineInAuth, { store_id, expiresAt: now + keyLifetime });
  return { success: true, tables: (store.dinein && tables[store_id]) || [], onlyDineInAuth };
}

interface TableSignInRequest {
  store_id?: string;
  table_id?: unknown;
  mobile?: unknown;
  auth_key?: unknown;
}

/** Signs in to the account of a table. Refuses any other account, since a mobile number is no proof of identity. */
export function signInAtTable({ body, state, now }: ApiCall<TableSignInRequest>) {
  const { store_id, table_id, mobile } = body;
  const tableMobile = findTable(store_id, table_id)?.connected_mobile;
  const isTableAccount = tableMobile && tableMobile === mobile && state.customers.get(tableMobile)?.only_dinein;
  return isTableAccount && consumeKey(state, body, now)
    ? { success: true, token: issueToken(state, tableMobile, now) }
    : errorResponse;
}

function consumeKey({ tableKeys }: DemoState, { auth_key, store_id }: TableSignInRequest, now: number) {
  const key = tableKeys.get(String(auth_key));
  tableKeys.delete(String(auth_key));
  return !!key && key.store_id === store_id && now < key.expiresAt;
}

/** Returns the short URL in a table's QR code. */
export const tableUrl = (table_id: string) => `https://pondic.example/t/${table_id}`;

/** Returns the full URL for the short URL of a table; refuses any other URL. */
export function expandShortUrl({ body }: ApiCall<{ bitlyUrl?: unknown }>) {
  for (const [store_id, storeTables] of Object.entries(tables)) {
    const table = storeTables.find(({ table_id }) => tableUrl(table_id) === body.bitlyUrl);
    if (!table) continue;
    const query = new URLSearchParams({ event: 'dinein-table', table_id: table.table_id, store_id });
    return { success: true, finalUrl: `https://pondic.example/open?${query}` };
  }
  return errorResponse;
}
