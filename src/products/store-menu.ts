import { Injectable, inject } from '@angular/core';
import { DataStorageService } from '../core/data/data-storage';
import type { Category } from '../core/records/catalog';
import { late } from '../ui/late';

/** The whole menu of a store, for pages before which no catalog was shown. */
@Injectable({ providedIn: 'root' })
export class StoreMenu {
  private readonly data = inject(DataStorageService);
  private latest?: { key: string; load: () => Promise<Category[]> };

  /** Fetched once for as long as store and language stay; fails where there is none. */
  load(store_id: string, language: string): Promise<Category[]> {
    const key = `${store_id} ${language}`;
    if (this.latest?.key !== key) this.latest = { key, load: late(() => this.fetch(store_id, language)) };
    return this.latest.load();
  }

  private async fetch(store_id: string, language: string) {
    const { catalog } = await this.data.getCatalog(store_id, language);
    if (!catalog) throw new Error(`no menu of ${store_id}`);
    return catalog;
  }
}
