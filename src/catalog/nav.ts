import { Injectable, computed, inject } from '@angular/core';
import { translate } from '@ngx-translate/core';
import { LocalStorage } from '../core/data/local-storage';
import type { Category } from '../core/records/catalog';
import { SetCurrentHyperCategory, SetScrollSelectedCategory, SetSelectedCategory } from '../core/store/catalog';
import { injectState } from '../core/store/state';

/** A category, or a group of them, as menus show it. */
export interface NavEntry {
  id: string;
  name?: string;
  /** File name of its icon. */
  icon?: string;
}

export const entryOf = ({ category_id, name, quenvo_category_icon }: Category): NavEntry => ({
  id: category_id,
  name,
  icon: quenvo_category_icon,
});

/** An entry beside the current one; at the ends of a group it is another group. */
export interface Neighbour extends NavEntry {
  ofGroup?: boolean;
}

/**
 * Moving between the categories of the catalog, and between their groups. Menus lead the list and follow it.
 * Which category is marked is decided here alone.
 */
@Injectable({ providedIn: 'root' })
export class CatalogNav {
  private readonly state = injectState();
  private readonly device = inject(LocalStorage);

  readonly categories = this.state.select(({ catalog }) => catalog.catalog);
  readonly groups = computed(() =>
    this.namedGroups()?.map(group => (group.name === 'others' ? { ...group, name: `${this.others()}` } : group)),
  );
  readonly groupEntries = computed((): NavEntry[] =>
    (this.groups() ?? []).map(({ hyper_category_id, name, quenvo_hyper_category_icon }) => ({
      id: hyper_category_id,
      name,
      icon: quenvo_hyper_category_icon,
    })),
  );
  readonly group = this.state.select(({ hyperCategories }) => hyperCategories.currentHyperCategory);
  /** Chosen by the customer; null once scrolling has taken over. */
  readonly chosen = this.state.select(({ verticalCategory }) => verticalCategory.selectedCategoryId);
  /** Reached by scrolling. */
  readonly reached = this.state.select(({ verticalCategory }) => verticalCategory.selectedScrollCategoryId);
  /** The store shows one category at a time. */
  readonly showsOneCategory = computed(
    () => !!this.state.currentStore()?.design_settings?.showOnlySelectedCategoryProducts,
  );

  readonly current = computed(() => this.chosen() ?? this.reached());
  /** What the list shows. */
  readonly listed = computed(() => {
    const only = this.showsOneCategory() && this.current();
    return (this.categories() ?? []).filter(({ category_id }) => !only || category_id === only);
  });

  /** What the end of the list leads on to. */
  readonly neighbours = computed(() => ({ previous: this.neighbour(-1), next: this.neighbour(1) }));

  private readonly namedGroups = this.state.select(({ hyperCategories }) => hyperCategories.hyperCategories);
  private readonly others = translate('others');

  selectCategory(category_id: string | null) {
    this.state.dispatch(new SetSelectedCategory(category_id), new SetScrollSelectedCategory(null));
  }

  /** The list says which category it shows. */
  reach(category_id: string) {
    if (category_id === this.reached()) return;
    this.state.dispatch(new SetScrollSelectedCategory(category_id), new SetSelectedCategory(null));
  }

  go({ id, ofGroup }: Neighbour) {
    if (ofGroup) this.selectGroup(id);
    else this.selectCategory(id);
  }

  /** Other pages with a catalog take a chosen group up again. */
  selectGroup(hyper_category_id: string, { remember = true } = {}) {
    this.state.dispatch(new SetCurrentHyperCategory(hyper_category_id));
    if (remember) this.device.write('selectedHyperCategory', hyper_category_id);
  }

  /** After new prices the customer stays in their category; another catalog begins with its first. */
  keepOrSelectFirst() {
    const categories = this.categories() ?? [];
    if (categories.some(({ category_id }) => category_id === this.current())) return;
    this.selectCategory(categories[0]?.category_id ?? null);
  }

  /** To the neighbour on one side, where there is one: of the group, or of the category where those are what changes. */
  move(by: 1 | -1) {
    const groups = this.groups() ?? [];
    const byCategory =
      !groups.length ||
      this.showsOneCategory() ||
      this.state.currentStore()?.virtual_store_change_hyper_categories_buttons;
    if (byCategory) {
      const next = beside(this.categories() ?? [], ({ category_id }) => category_id === this.current(), by);
      if (next) this.selectCategory(next.category_id);
    } else {
      const next = beside(groups, ({ hyper_category_id }) => hyper_category_id === this.group(), by);
      if (next) this.selectGroup(next.hyper_category_id, { remember: false });
    }
  }

  /** The list shows a whole group, unless the store shows one category at a time. */
  private neighbour(by: 1 | -1): Neighbour | undefined {
    if (this.showsOneCategory()) {
      const entries = (this.categories() ?? []).map(entryOf);
      const isCurrent = ({ id }: NavEntry) => id === this.current();
      const category = beside(entries, isCurrent, by);
      if (category || !entries.some(isCurrent)) return category;
    }
    const group = beside(this.groupEntries(), ({ id }) => id === this.group(), by);
    return group && { ...group, ofGroup: true };
  }
}

function beside<T>(list: readonly T[], isCurrent: (item: T) => boolean, by: 1 | -1): T | undefined {
  const place = list.findIndex(isCurrent);
  return place < 0 ? undefined : list[place + by];
}
