import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { catalogLogo, headerLogo, storeIcon } from '../core/pictures';
import { selectWindowWidth } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { StoreSwitch } from '../ordering/stores/store-switch';
import { SegmentComponent } from '../ui/segment';
import { storeName } from '../ui/texts/store-name';
import { CompanyChoiceComponent } from './company-choice';
import { CatalogNav } from './nav';

/** `name` shows the store's name or logo. The others show buttons to switch the store, hyper category or company. */
export type TitleContent = 'name' | 'stores' | 'hyper-categories' | 'company';

/** Title of the catalog: the store's name or logo, or buttons to switch the store, hyper category or company. */
@Component({
  selector: 'app-catalog-title',
  imports: [CompanyChoiceComponent, SegmentComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './catalog-title.html',
  styleUrl: './catalog-title.scss',
})
export class CatalogTitleComponent {
  readonly content = input.required<TitleContent>();

  private readonly state = injectState();
  private readonly storeSwitch = inject(StoreSwitch);
  protected readonly nav = inject(CatalogNav);

  protected readonly store = this.state.currentStore;
  private readonly allStores = this.state.select(({ stores }) => stores.stores ?? []);
  private readonly width = this.state.select(selectWindowWidth);
  private readonly isMenuBeside = this.state.select(({ windowInfo }) => windowInfo.sideMenuIsOpen);
  private readonly design = computed(() => this.state.group()?.design_settings);

  protected readonly storeOptions = computed(() =>
    this.allStores().map(store => ({
      value: store.store_id,
      label: storeName(store, this.state.language(), 'button'),
      picture: storeIcon(store),
    })),
  );
  protected readonly hyperCategoryOptions = computed(() =>
    this.nav.hyperCategoryEntries().map(({ id, name }) => ({ value: id, label: name })),
  );

  /**
   * True if the group shows its logo in headers. The logo replaces the name of a single store, unless
   * `olvaneCatalogHeader` is set.
   */
  private readonly hasHeaderLogo = computed(
    () => this.design()?.enableMenuHeaderLogos && this.design()?.sideMenuHeaderLogo && this.state.group()?.headerLogo,
  );
  protected readonly isCentred = computed(() => !!this.hasHeaderLogo() && !!this.design()?.olvaneCatalogHeader);
  protected readonly name = computed(() => {
    const store = this.store();
    if (!store || (this.hasHeaderLogo() && !this.isCentred() && this.allStores().length < 2)) return '';
    return storeName(store, this.state.language(), this.isCentred() ? 'button' : 'usual');
  });
  protected readonly logo = computed(() => {
    const isOlvaneHeader = this.design()?.olvaneCatalogHeader;
    const hasSpace = (this.width() ?? 0) > 340 && !this.isMenuBeside();
    if (isOlvaneHeader ? !this.design()?.enableMenuHeaderLogos || !hasSpace : !this.hasHeaderLogo()) return undefined;
    return (isOlvaneHeader ? catalogLogo : headerLogo)(this.state.group(), this.state.isDark());
  });

  protected changeStore(store_id: string) {
    void this.storeSwitch.change(store_id);
  }
}
