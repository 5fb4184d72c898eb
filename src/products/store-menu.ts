import { Injectable, inject } from '@angular/core';
import { isEqual } from 'es-toolkit';
import { Observable, distinctUntilChanged, map, merge, startWith, switchMap } from 'rxjs';
import { DataStorageService } from '../core/data/data-storage';
import type { CatalogFile, Category } from '../core/records/catalog';
import { serverTime } from '../core/server-time';
import { resumed } from '../platform/app';
import { clock } from '../ui/dates/clock';
import { untilLoaded } from '../ui/late';

export type Menu = CatalogFile & { catalog: Category[] };
type Which = [store_id: string, language: string];

const hour = 60 * 60_000;
/** Now, and whenever an hour has gone by since: the day turns, and with it the dishes. */
const hourly = merge(clock, resumed.pipe(map(serverTime))).pipe(distinctUntilChanged((last, now) => now - last < hour));

/** The menus that this visit has seen. Each belongs to its store, not to the page that shows it. */
@Injectable({ providedIn: 'root' })
export class StoreMenu {
  private readonly data = inject(DataStorageService);
  private readonly known = new Map<string, Menu>();
  private readonly underWay = new Map<string, Promise<Menu>>();

  /** What is known at once, then what the server has by now. Fails only where nothing is known. */
  watch(...which: Which): Observable<Menu> {
    return hourly.pipe(
      switchMap(() => {
        const known = this.known.get(`${which}`);
        if (!known) return this.fetch(...which);
        return untilLoaded(() => this.fetch(...which)).pipe(startWith(known), distinctUntilChanged(isEqual));
      }),
    );
  }

  /** All categories with their products. */
  async load(...which: Which): Promise<Category[]> {
    const { catalog } = this.known.get(`${which}`) ?? (await this.fetch(...which));
    return catalog;
  }

  /** Whoever asks meanwhile gets the same answer. */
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
    this.known.set(`${which}`, menu);
    return menu;
  }
}
