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
type Which = [store_id: string, language: string];

const hour = 60 * 60_000;
/** For how long a menu counts as what the server has by now, in milliseconds. */
const fresh = 5 * 60_000;
/** For how long a product waits for a newer menu than the one that is known, in milliseconds. */
const patience = 3000;
/** Now, and whenever the clock strikes: prices and dishes change then. */
const hourly = merge(clock, resumed.pipe(map(serverTime))).pipe(
  distinctUntilChanged((last, now) => Math.floor(last / hour) === Math.floor(now / hour)),
);

/** The menus that this visit has seen. Each belongs to its store, not to the page that shows it. */
@Injectable({ providedIn: 'root' })
export class StoreMenu {
  private readonly data = inject(DataStorageService);
  private readonly known = new Map<string, { menu: Menu; came: number }>();
  private readonly underWay = new Map<string, Promise<Menu>>();
  /** A product has found its menu old: the page that shows it wants the new one, too. */
  private readonly outdated = new Subject<void>();

  /** What is known at once, then what the server has by now. Fails only where nothing is known. */
  watch(...which: Which): Observable<Menu> {
    const newest = () => {
      const known = this.known.get(`${which}`)?.menu;
      return known ? loadWithRetry(() => this.fetch(...which)).pipe(startWith(known)) : this.fetch(...which);
    };
    // The same menu is told anew with each hour, which may have prices of its own.
    return hourly.pipe(
      switchMap(() => this.outdated.pipe(startWith(null), switchMap(newest), distinctUntilChanged(isEqual))),
    );
  }

  /** All categories with their products as they are by now, or as they are known where that can't be had soon. */
  async load(...which: Which): Promise<Category[]> {
    const known = this.known.get(`${which}`);
    if (!known) return (await this.fetch(...which)).catalog;
    if (Date.now() - known.came < fresh) return known.menu.catalog;
    this.outdated.next();
    const { catalog } = await withTimeout(() => this.fetch(...which), patience).catch(() => known.menu);
    return catalog;
  }

  /** Asks once at a time; all who wait for it get the same answer. */
  private fetch(...which: Which): Promise<Menu> {
    const key = `${which}`;
    const answer = this.underWay.get(key) ?? this.ask(...which).finally(() => this.underWay.delete(key));
    this.underWay.set(key, answer);
    return answer;
  }

  private async ask(...which: Which): Promise<Menu> {
    const { success, catalog, ...rest } = await this.data.getCatalog(...which);
    if (!success || !catalog) throw new Error(`no menu of ${which}`);
    const menu = { ...rest, success, catalog };
    this.known.set(`${which}`, { menu, came: Date.now() });
    return menu;
  }
}
