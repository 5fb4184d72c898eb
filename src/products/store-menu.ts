import { Injectable, inject } from '@angular/core';
import { DataStorageService } from '../core/data/data-storage';
import type { Category } from '../core/records/catalog';

/** The whole menu of a store, for pages before which no catalog was shown. */
@Injectable({ providedIn: 'root' })
export class StoreMenu {
  private readonly data = inject(DataStorageService);
  private latest?: { key: string; menu: Promise<Category[] | undefined> };

  /** Fetched once for as long as store and language stay. After a failure there is none, and the next call asks again. */
  async load(store_id: string, language: string): Promise<Category[] | undefined> {
    const key = `${store_id} ${language}`;
    if (this.latest?.key !== key) this.latest = { key, menu: this.fetch(store_id, language) };
    const { latest } = this;
    const menu = await latest.menu;
    if (!menu && this.latest === latest) this.latest = undefined;
    return menu;
  }

  private async fetch(store_id: string, language: string) {
    const answer = await this.data.getCatalog(store_id, language).catch(() => undefined);
    return answer?.catalog;
  }
}
