import { Directive, computed, inject, input } from '@angular/core';
import { injectState } from '../../core/store/state';
import { injectPopup } from '../../ui/dialogs';
import { type JudgedStore, type StoreQuestion, storesFor } from './store-question';
import { StoreSwitch } from './store-switch';

/** What the list and the pictures of stores have in common. Closes with the `store_id` of the chosen one. */
@Directive()
export abstract class StoreChooser {
  readonly mode = input<StoreQuestion['mode']>();
  readonly showValidStores = input(false);
  readonly storesForSelection = input<JudgedStore[]>();

  readonly popup = injectPopup<string>();
  protected readonly state = injectState();
  protected readonly language = this.state.language;
  private readonly switch = inject(StoreSwitch);
  protected readonly all = this.state.select(state => state.stores.stores);
  private readonly valid = this.state.select(state => state.deliveryMethodAddress.validStores);

  protected readonly offered = computed(() => {
    const [mode, showValidStores, storesForSelection] = [
      this.mode(),
      this.showValidStores(),
      this.storesForSelection(),
    ];
    return storesFor({ mode, showValidStores, storesForSelection }, this.all() ?? [], this.valid());
  });

  /** The chooser stays open for who would rather keep the cart. */
  protected async select(store_id: string) {
    const asked = this.showValidStores() || this.storesForSelection();
    if (asked || (await this.switch.confirm(store_id))) this.popup.close(store_id);
  }
}
