import { Injectable, inject } from '@angular/core';
import { DataStorageService } from '../../core/data/data-storage';
import type { StaticPages } from '../../core/records/store';
import { SetStaticPages } from '../../core/store/app';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';

/** What a store says about allergens and the like. */
@Injectable({ providedIn: 'root' })
export class StorePages {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();

  /** The current store's pages, asked for unless they are there already. Undefined when they can't be had. */
  async load(): Promise<StaticPages | undefined> {
    const known = this.state.now(({ staticPages }) => staticPages.static_pages);
    const store_id = this.state.currentStore()?.store_id;
    if (known || !store_id) return known ?? undefined;
    try {
      const answer = await this.data.fetchStaticPages({ store_id, group: this.state.group()?.group ?? '' });
      if (!answer.success || store_id !== this.state.currentStore()?.store_id) return undefined;
      this.state.dispatch(new SetStaticPages(answer.static_pages ?? null));
      return answer.static_pages;
    } catch {
      void this.dialogs.toast('errorMessages.problem_reaching_server');
      return undefined;
    }
  }
}
