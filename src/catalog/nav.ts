import { Injectable, computed, inject } from '@angular/core';
import { translate } from '@ngx-translate/core';
import { merge, skip } from 'rxjs';
import { LocalStorage } from '../core/data/local-storage';
import type { Category } from '../core/records/catalog';
import { SetCurrentHyperCategory, SetScrollSelectedCategory, SetSelectedCategory } from '../core/store/catalog';
import { EndOrder } from '../core/store/checkout';
import { injectState } from '../core/store/state';

/** Category or hyper category in a menu. */
export interface NavEntry {
  id: string;
  name?: string;
  /** File name of the icon. */
  icon?: string;
}

export const entryOf = ({ category_id, name, quenvo_category_icon }: Category): NavEntry => ({
  id: category_id,
  name,
  icon: quenvo_category_icon,
});

/** Category or hyper category before or after the current one. */
export interface Neighbour extends NavEntry {
  isHyperCategory?: boolean;
}

/**
 * Current category of the catalog, current hyper category (group of categories), and the navigation between them. Only
 * this service decides which category is marked in the menus.
 */
@Injectable({ providedIn: 'root' })
export class CatalogNav {
  private readonly state = injectState();
  private readonly localStorage = inject(LocalStorage);

  readonly categories = this.state.select(({ catalog }) => catalog.catalog);
  readonly hyperCategories = computed(() =>
    this.storedHyperCategories()?.map(hyperCategory =>
      hyperCategory.name === 'others' ? { ...hyperCategory, name: `${this.othersText()}` } : hyperCategory,
    ),
  );
  readonly hyperCategoryEntries = computed((): NavEntry[] =>
    (this.hyperCategories() ?? []).map(({ hyper_category_id, name, quenvo_hyper_category_icon }) => ({
      id: hyper_category_id,
      name,
      icon: quenvo_hyper_category_icon,
    })),
  );
  readonly currentHyperCategoryId = this.state.select(({ hyperCategories }) => hyperCategories.currentHyperCategory);
  /** Category that the customer selected; null after scrolling. */
  readonly selectedCategoryId = this.state.select(({ verticalCategory }) => verticalCategory.selectedCategoryId);
  /** Category to which the customer has scrolled; null after a selection. */
  readonly categoryIdInView = this.state.select(({ verticalCategory }) => verticalCategory.selectedScrollCategoryId);
  readonly showsOneCategory = computed(
    () => !!this.state.currentStore()?.design_settings?.showOnlySelectedCategoryProducts,
  );

  readonly currentCategoryId = computed(() => this.selectedCategoryId() ?? this.categoryIdInView());
  readonly visibleCategories = computed(() => {
    const onlyCategoryId = this.showsOneCategory() && this.currentCategoryId();
    return (this.categories() ?? []).filter(({ category_id }) => !onlyCategoryId || category_id === onlyCategoryId);
  });

  /** Categories or hyper categories to which the buttons at the end of the list lead. */
  readonly neighbours = computed(() => ({ previous: this.findNeighbour(-1), next: this.findNeighbour(1) }));

  private readonly storedHyperCategories = this.state.select(({ hyperCategories }) => hyperCategories.hyperCategories);
  private readonly othersText = translate('others');

  constructor() {
    // Another store or a new order starts with the first category. When the customer returns from the cart, the current
    // category stays.
    const storeChanges = this.state.watch(({ currentStore }) => currentStore.currentStoreId).pipe(skip(1));
    merge(storeChanges, this.state.each(EndOrder)).subscribe(() => this.selectFirst());
  }

  selectCategory(category_id: string | null) {
    this.state.dispatch(new SetSelectedCategory(category_id), new SetScrollSelectedCategory(null));
  }

  /** Marks the category to which the customer has scrolled. */
  setCategoryInView(category_id: string) {
    if (category_id === this.categoryIdInView()) return;
    this.state.dispatch(new SetScrollSelectedCategory(category_id), new SetSelectedCategory(null));
  }

  goTo({ id, isHyperCategory }: Neighbour) {
    if (isHyperCategory) this.selectHyperCategory(id);
    else this.selectCategory(id);
  }

  /** Selects a hyper category. Also saves it for other pages with a catalog, unless `remember` is false. */
  selectHyperCategory(hyper_category_id: string, { remember = true } = {}) {
    this.state.dispatch(new SetCurrentHyperCategory(hyper_category_id));
    if (remember) this.localStorage.write('selectedHyperCategory', hyper_category_id);
  }

  /** Selects the first category unless the current one is still listed. */
  keepOrSelectFirst() {
    if (!this.categories()?.some(({ category_id }) => category_id === this.currentCategoryId())) this.selectFirst();
  }

  /**
   * Selects the next or previous hyper category. Selects the next or previous category instead if the store has no
   * hyper categories, shows one category at a time, or has buttons for the hyper categories in the header.
   */
  move(step: 1 | -1) {
    const hyperCategories = this.hyperCategories() ?? [];
    const movesByCategory =
      !hyperCategories.length ||
      this.showsOneCategory() ||
      this.state.currentStore()?.virtual_store_change_hyper_categories_buttons;
    if (movesByCategory) {
      const next = neighbourOf(
        this.categories() ?? [],
        ({ category_id }) => category_id === this.currentCategoryId(),
        step,
      );
      if (next) this.selectCategory(next.category_id);
    } else {
      const next = neighbourOf(
        hyperCategories,
        ({ hyper_category_id }) => hyper_category_id === this.currentHyperCategoryId(),
        step,
      );
      if (next) this.selectHyperCategory(next.hyper_category_id, { remember: false });
    }
  }

  private selectFirst() {
    this.selectCategory(this.categories()?.[0]?.category_id ?? null);
  }

  /**
   * Returns the next or previous category if the list shows one at a time. Otherwise, or if there is no such category,
   * returns the next or previous hyper category.
   */
  private findNeighbour(step: 1 | -1): Neighbour | undefined {
    if (this.showsOneCategory()) {
      const entries = (this.categories() ?? []).map(entryOf);
      const isCurrent = ({ id }: NavEntry) => id === this.currentCategoryId();
      const category = neighbourOf(entries, isCurrent, step);
      if (category || !entries.some(isCurrent)) return category;
    }
    const hyperCategory = neighbourOf(
      this.hyperCategoryEntries(),
      ({ id }) => id === this.currentHyperCategoryId(),
      step,
    );
    return hyperCategory && { ...hyperCategory, isHyperCategory: true };
  }
}

function neighbourOf<T>(list: readonly T[], isCurrent: (item: T) => boolean, step: 1 | -1): T | undefined {
  const index = list.findIndex(isCurrent);
  return index < 0 ? undefined : list[index + step];
}
