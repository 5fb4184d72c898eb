import { Injectable, inject } from '@angular/core';
import { DataStorageService } from '../../core/data/data-storage';
import type { StaticPages } from '../../core/records/store';
import { SetStaticPages } from '../../core/store/app';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';

/** Loads the store's information pages, such as allergens. */
@Injectable({ providedIn: 'root' })
export class StorePages {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();

  /** Fetches the pages of the current store, unless they are loaded. Resolves with undefined after a failure. */
  async load(): Promise<StaticPages | undefined> {
    const loadedPages = this.state.now(({ staticPages }) => staticPages.static_pages);
    const store_id = this.state.currentStore()?.store_id;
    if (loadedPages || !store_id) return loadedPages ?? undefined;
    try {
      const result = await this.data.fetchStaticPages({ store_id, group: this.state.group()?.group ?? '' });
      if (!result.success || store_id !== this.state.currentStore()?.store_id) return undefined;
      this.state.dispatch(new SetStaticPages(result.static_pages ?? null));
      return result.static_pages;
    } catch {
      void this.dialogs.toast('errorMessages.problem_reaching_server');
      return undefined;
    }
  }
}
