import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { catalogLogo, headerLogo, storeIcon } from '../core/pictures';
import { selectWindowWidth } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { StoreSwitch } from '../ordering/stores/store-switch';
import { SegmentComponent } from '../ui/segment';
import { storeName } from '../ui/texts/store-name';
import { CompanyChoiceComponent } from './company-choice';
import { CatalogNav } from './nav';

/** The name of the store, or a way to another store, group of categories or company. */
export type TitleKind = 'name' | 'stores' | 'groups' | 'company';

/** What the bar over the catalog says: whose it is, and how to get to the other stores or groups of categories. */
@Component({
  selector: 'app-catalog-title',
  imports: [CompanyChoiceComponent, SegmentComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './catalog-title.html',
  styleUrl: './catalog-title.scss',
})
export class CatalogTitleComponent {
  readonly kind = input.required<TitleKind>();

  private readonly state = injectState();
  private readonly switch = inject(StoreSwitch);
  protected readonly nav = inject(CatalogNav);

  protected readonly store = this.state.currentStore;
  private readonly all = this.state.select(({ stores }) => stores.stores ?? []);
  private readonly width = this.state.select(selectWindowWidth);
  private readonly menuBeside = this.state.select(({ windowInfo }) => windowInfo.sideMenuIsOpen);
  private readonly design = computed(() => this.state.group()?.design_settings);

  protected readonly stores = computed(() =>
    this.all().map(store => ({
      value: store.store_id,
      label: storeName(store, this.state.language(), 'button'),
      picture: storeIcon(store),
    })),
  );
  protected readonly groups = computed(() =>
    this.nav.groupEntries().map(({ id, name }) => ({ value: id, label: name })),
  );

  /** Groups with logos in their headers show them here, too; one of the two designs keeps the name beside it. */
  private readonly branded = computed(
    () => this.design()?.enableMenuHeaderLogos && this.design()?.sideMenuHeaderLogo && this.state.group()?.headerLogo,
  );
  protected readonly centred = computed(() => !!this.branded() && !!this.design()?.olvaneCatalogHeader);
  protected readonly name = computed(() => {
    const store = this.store();
    if (!store || (this.branded() && !this.centred() && this.all().length < 2)) return '';
    return storeName(store, this.state.language(), this.centred() ? 'button' : 'usual');
  });
  protected readonly logo = computed(() => {
    const own = this.design()?.olvaneCatalogHeader;
    const room = (this.width() ?? 0) > 340 && !this.menuBeside();
    if (own ? !this.design()?.enableMenuHeaderLogos || !room : !this.branded()) return undefined;
    return (own ? catalogLogo : headerLogo)(this.state.group(), this.state.isDark());
  });

  protected changeStore(store_id: string) {
    void this.switch.change(store_id);
  }
}
