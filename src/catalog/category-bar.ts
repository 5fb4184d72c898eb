import { ChangeDetectionStrategy, Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { selectWindowWidth } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { DoubleTapGuard } from '../ui/double-tap-guard';
import { StripComponent } from '../ui/strip';
import { CategoryIconComponent } from './category-icon';
import { CatalogNav, type NavEntry, entryOf } from './nav';

/** Bar above the list with its categories, or with the hyper categories. */
@Component({
  selector: 'app-horizontal-categories',
  imports: [CategoryIconComponent, StripComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.tall]': 'isTall()' },
  template: `
    <app-strip [current]="currentIndex()">
      @for (entry of entries(); track entry.id) {
        @let style = styleOf(entry);
        <button
          type="button"
          [class]="style"
          [attr.data-category]="showsHyperCategories() ? null : entry.id"
          [attr.aria-current]="entry.id === currentId() || null"
          (click)="choose(entry.id)"
        >
          @if (showsIcons() && (entry.icon || style === 'icon')) {
            <app-category-icon [file]="entry.icon" [ofHyperCategory]="showsHyperCategories()" />
          }
          <span>{{ entry.name }}</span>
        </button>
      }
    </app-strip>
  `,
  styleUrl: './category-bar.scss',
})
export class CategoryBarComponent {
  /** True to show the hyper categories instead of the categories. */
  readonly showsHyperCategories = input(false, { transform: booleanAttribute });

  private readonly state = injectState();
  private readonly nav = inject(CatalogNav);
  private readonly doubleTapGuard = inject(DoubleTapGuard);
  private readonly store = this.state.currentStore;
  private readonly width = this.state.select(selectWindowWidth);

  protected readonly entries = computed(() =>
    this.showsHyperCategories() ? this.nav.hyperCategoryEntries() : (this.nav.categories() ?? []).map(entryOf),
  );
  protected readonly currentId = computed(() =>
    this.showsHyperCategories() ? this.nav.currentHyperCategoryId() : this.nav.currentCategoryId(),
  );
  protected readonly currentIndex = computed(() => this.entries().findIndex(({ id }) => id === this.currentId()));

  /**
   * True if the store's categories or hyper categories have icons. The bar is then taller, even if the icons appear
   * only in the vertical menu of wide windows.
   */
  protected readonly isTall = computed(() =>
    this.showsHyperCategories()
      ? this.store()?.quenvo_icons_hyper_categories_design
      : this.store()?.quenvo_icons_categories_design,
  );
  protected readonly showsIcons = computed(() => {
    const store = this.store();
    const isOnlyInMenu = this.showsHyperCategories()
      ? store?.icons_hyper_categories_design_only_vertical
      : store?.icons_categories_design_only_vertical;
    return this.isTall() && !isOnlyInMenu;
  });

  protected styleOf({ icon }: NavEntry): 'icon' | 'chip' | 'square' {
    const isSquare =
      !this.showsHyperCategories() && this.store()?.design_settings?.quenvoHorizontalCategoriesSquareDesign;
    if (!isSquare) return this.showsIcons() ? 'icon' : 'chip';
    return this.showsIcons() && icon && (this.width() ?? 0) >= 600 ? 'icon' : 'square';
  }

  protected choose(id: string) {
    if (this.showsHyperCategories()) this.nav.selectHyperCategory(id);
    else this.nav.selectCategory(id);
    // The bar scrolls, so another button may now be under the finger.
    this.doubleTapGuard.block();
  }
}
