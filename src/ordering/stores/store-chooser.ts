import { Directive, computed, input } from '@angular/core';
import { injectState } from '../../core/store/state';
import { injectPopup } from '../../ui/dialogs';
import { type SelectableStore, type StoreChoiceOptions, storesFor } from './store-choice';

/** Base class of the two popups to choose a store. They close with the `store_id` of the chosen store. */
@Directive()
export abstract class StoreChooser {
  readonly takeawayMode = input<StoreChoiceOptions['takeawayMode']>();
  readonly onlyValidStores = input(false);
  readonly validStores = input<StoreChoiceOptions['validStores']>();
  readonly storesForSelection = input<SelectableStore[]>();
  readonly accept = input<StoreChoiceOptions['accept']>();

  readonly popup = injectPopup<string>();
  protected readonly state = injectState();
  protected readonly language = this.state.language;
  protected readonly allStores = this.state.select(state => state.stores.stores);
  private readonly currentValidStores = this.state.select(state => state.deliveryMethodAddress.validStores);

  protected readonly offeredStores = computed(() => {
    const [takeawayMode, onlyValidStores, storesForSelection] = [
      this.takeawayMode(),
      this.onlyValidStores(),
      this.storesForSelection(),
    ];
    return storesFor(
      { takeawayMode, onlyValidStores, storesForSelection },
      this.allStores() ?? [],
      this.validStores() ?? this.currentValidStores(),
    );
  });

  protected async select(store_id: string) {
    const accept = this.accept();
    if (!accept || (await accept(store_id))) this.popup.close(store_id);
  }
}
