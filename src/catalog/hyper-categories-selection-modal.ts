import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SetHyperCategoriesSelectionModalOpened } from '../core/store/catalog';
import { selectAllCategories, selectWindowWidth } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { AutofocusDirective } from '../ui/autofocus';
import { injectPopup } from '../ui/dialogs';
import { IconComponent } from '../ui/icon';
import { PopupShellComponent } from '../ui/popup-shell';
import { CategoryIconComponent } from './category-icon';
import { CatalogNav, entryOf } from './nav';

/**
 * Lets the customer select a hyper category, then one of its categories. Skips the second step if there is only one
 * category.
 */
@Component({
  selector: 'app-hyper-categories-selection-modal',
  imports: [CategoryIconComponent, AutofocusDirective, IconComponent, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(click)': 'closeOnBackground($event)' },
  templateUrl: './hyper-categories-selection-modal.html',
  styleUrl: './hyper-categories-selection-modal.scss',
})
export class HyperCategoriesSelectionModalComponent {
  readonly popup = injectPopup();
  private readonly state = injectState();
  private readonly nav = inject(CatalogNav);
  private readonly store = this.state.currentStore;
  private readonly categories = this.state.select(selectAllCategories);

  /** Selected hyper category; null while the list of hyper categories is shown. */
  protected readonly hyperCategoryId = signal<string | null>(null);
  protected readonly hyperCategoryName = computed(
    () => this.nav.hyperCategoryEntries().find(({ id }) => id === this.hyperCategoryId())?.name,
  );
  protected readonly choices = computed(() =>
    this.hyperCategoryId() ? this.categoriesOf(this.hyperCategoryId()).map(entryOf) : this.nav.hyperCategoryEntries(),
  );
  protected readonly showsIcons = computed(() =>
    this.hyperCategoryId()
      ? this.store()?.quenvo_icons_categories_design
      : this.store()?.quenvo_icons_hyper_categories_design,
  );

  constructor() {
    this.state.dispatch(new SetHyperCategoriesSelectionModalOpened(true));
    // In wide windows, the menu beside the list replaces this popup.
    this.state.watch(selectWindowWidth).subscribe(width => (width ?? 0) > 1250 && this.popup.close());
  }

  protected choose(id: string) {
    if (this.hyperCategoryId()) this.selectCategory(id);
    else this.selectHyperCategory(id);
  }

  protected goBack() {
    this.hyperCategoryId.set(null);
  }

  protected closeOnBackground({ target }: Event) {
    if (!(target as Element).closest('button, header')) this.popup.close();
  }

  private selectHyperCategory(id: string) {
    if (id !== this.nav.currentHyperCategoryId()) this.nav.selectHyperCategory(id);
    const [category, ...others] = this.categoriesOf(id);
    if (category && !others.length) this.selectCategory(category.category_id);
    else this.hyperCategoryId.set(id);
  }

  private selectCategory(category_id: string) {
    this.nav.selectCategory(category_id);
    this.popup.close();
  }

  private categoriesOf(hyperCategoryId: string | null) {
    return (this.categories() ?? []).filter(({ hyper_category_id }) => hyper_category_id === hyperCategoryId);
  }
}
