import { Injectable, inject } from '@angular/core';
import { isEqual, withTimeout } from 'es-toolkit';
import { Observable, Subject, distinctUntilChanged, map, merge, startWith, switchMap } from 'rxjs';
import { DataStorageService } from '../core/data/data-storage';
import type { CatalogFile, Category } from '../core/records/catalog';
import { serverTime } from '../core/server-time';
import { resumed } from '../platform/app';
import { clock } from '../ui/dates/clock';
import { loadWithRetry } from '../ui/lazy-load';

export type Menu = CatalogFile & { catalog: Category[] };
type MenuKey = [store_id: string, language: string];

const quarterHour = 15 * 60_000;
/** For how long a menu counts as what the server has by now, in milliseconds. */
const maxAge = 5 * 60_000;
/** For how long a product waits for a newer menu than the one that is known, in milliseconds. */
const maxWait = 3000;
/** Emits at once and every quarter of an hour by the clock, when scheduled prices and dishes begin or end. */
const quarterHours = merge(clock, resumed.pipe(map(serverTime))).pipe(
  map(time => Math.floor(time / quarterHour)),
  distinctUntilChanged(),
);

/** The menus that this visit has seen. Each belongs to its store, not to the page that shows it. */
@Injectable({ providedIn: 'root' })
export class StoreMenu {
  private readonly data = inject(DataStorageService);
  private readonly cache = new Map<string, { menu: Menu; loadedAt: number }>();
  private readonly inFlightRequests = new Map<string, Promise<Menu>>();
  /** A product has found its menu old: the page that shows it wants the new one, too. */
  private readonly outdated = new Subject<void>();

  /** What is known at once, then what the server has by now. Fails only where nothing is known. */
  watch(...menuKey: MenuKey): Observable<Menu> {
    const cachedThenFetched = () => {
      const cached = this.cache.get(`${menuKey}`)?.menu;
      return cached ? loadWithRetry(() => this.fetch(...menuKey)).pipe(startWith(cached)) : this.fetch(...menuKey);
    };
    // Emits an unchanged menu again, since its prices may depend on the time.
    return quarterHours.pipe(
      switchMap(() => this.outdated.pipe(startWith(null), switchMap(cachedThenFetched), distinctUntilChanged(isEqual))),
    );
  }

  /** All categories with their products as they are by now, or as they are known where that can't be had soon. */
  async load(...menuKey: MenuKey): Promise<Category[]> {
    const cached = this.cache.get(`${menuKey}`);
    if (!cached) return (await this.fetch(...menuKey)).catalog;
    if (Date.now() - cached.loadedAt < maxAge) return cached.menu.catalog;
    this.outdated.next();
    const { catalog } = await withTimeout(() => this.fetch(...menuKey), maxWait).catch(() => cached.menu);
    return catalog;
  }

  /** Asks once at a time; all who wait for it get the same answer. */
  private fetch(...menuKey: MenuKey): Promise<Menu> {
    const key = `${menuKey}`;
    const request =
      this.inFlightRequests.get(key) ?? this.request(...menuKey).finally(() => this.inFlightRequests.delete(key));
    this.inFlightRequests.set(key, request);
    return request;
  }

  private async request(...menuKey: MenuKey): Promise<Menu> {
    const { success, catalog, ...rest } = await this.data.getCatalog(...menuKey);
    if (!success || !catalog) throw new Error(`no menu of ${menuKey}`);
    const menu = { ...rest, success, catalog };
    this.cache.set(`${menuKey}`, { menu, loadedAt: Date.now() });
    return menu;
  }
}
