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
/** Age in milliseconds up to which a cached menu counts as current. */
const maxAge = 5 * 60_000;
/** Time in milliseconds to wait for a newer menu before the cached one is used. */
const maxWait = 3000;
/** Emits immediately and every quarter of an hour, when scheduled prices and products may change. */
const quarterHours = merge(clock, resumed.pipe(map(serverTime))).pipe(
  map(time => Math.floor(time / quarterHour)),
  distinctUntilChanged(),
);

/** Caches the menus of all stores visited since the app started. */
@Injectable({ providedIn: 'root' })
export class StoreMenu {
  private readonly data = inject(DataStorageService);
  private readonly cache = new Map<string, { menu: Menu; loadedAt: number }>();
  private readonly inFlightRequests = new Map<string, Promise<Menu>>();
  /** Emits if the cached menu is outdated when a product is opened. The catalog page then reloads the menu, too. */
  private readonly reloadRequests = new Subject<void>();

  /** Emits the cached menu, then the current one. Fails only if the request fails and no menu is cached. */
  watch(...menuKey: MenuKey): Observable<Menu> {
    const cachedThenFetched = () => {
      const cached = this.cache.get(`${menuKey}`)?.menu;
      return cached ? loadWithRetry(() => this.fetch(...menuKey)).pipe(startWith(cached)) : this.fetch(...menuKey);
    };
    // Emits the menu every quarter of an hour even if it is unchanged, since its prices may depend on the time.
    return quarterHours.pipe(
      switchMap(() =>
        this.reloadRequests.pipe(startWith(null), switchMap(cachedThenFetched), distinctUntilChanged(isEqual)),
      ),
    );
  }

  /** Resolves with all categories of a store. Uses the cached ones if a newer menu doesn't arrive in time. */
  async load(...menuKey: MenuKey): Promise<Category[]> {
    const cached = this.cache.get(`${menuKey}`);
    if (!cached) return (await this.fetch(...menuKey)).catalog;
    if (Date.now() - cached.loadedAt < maxAge) return cached.menu.catalog;
    this.reloadRequests.next();
    const { catalog } = await withTimeout(() => this.fetch(...menuKey), maxWait).catch(() => cached.menu);
    return catalog;
  }

  /** Shares one request between all callers that need the same menu. */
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
