import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  OnInit,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { DineInTablesResponse } from '../../core/data/responses';
import { injectState } from '../../core/store/state';
import { ChoiceComponent } from '../../ui/choice';
import { injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';
import { SelectComponent } from '../../ui/select';
import { Spinner } from '../../ui/spinner';
import { storeAddress, storeName } from '../../ui/texts/store-name';
import { injectWithErrorAlert } from '../../ui/with-error-alert';
import { StoreSwitch } from '../stores/store-switch';
import { Tables } from './tables';

/**
 * Popup to choose a store and a table. Doesn't ask for a store or table that a link already contains. Selects a store's
 * only table without asking, unless the table has its own account.
 */
@Component({
  selector: 'app-dine-in-modal',
  imports: [ChoiceComponent, IonButton, PopupShellComponent, SelectComponent, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './dine-in-modal.html',
  styleUrl: './dine-in-modal.scss',
})
export class DineInModalComponent implements OnInit {
  readonly selectedTableIdFromLink = input<string | null>(null);
  readonly selectedStoreFromLink = input<string | null>(null);

  readonly popup = injectPopup();
  private readonly state = injectState();
  private readonly withErrorAlert = injectWithErrorAlert();
  private readonly tablesService = inject(Tables);
  private readonly storeSwitch = inject(StoreSwitch);
  private readonly destroyRef = inject(DestroyRef);

  private readonly stores = this.state.select(state => state.stores.stores ?? []);
  protected readonly hasSeveralStores = computed(() => this.stores().length > 1);
  private readonly store_id = signal<string | null>(null);
  protected readonly store = computed(() => this.stores().find(({ store_id }) => store_id === this.store_id()));
  protected readonly chosenStoreName = computed(() => {
    const store = this.store();
    return store && storeName(store, this.state.language());
  });

  protected readonly chosenStoreAddress = computed(() => {
    const store = this.store();
    return store && storeAddress(store, this.state.language());
  });

  protected readonly loading = signal(false);
  /**
   * True while the popup opens and loads the tables of the only store, or of the store in a link. It then shows only a
   * spinner, since there may be nothing to choose.
   */
  protected readonly isPreloading = signal(false);
  private readonly tablesResponse = signal<DineInTablesResponse | null>(null);
  protected readonly tables = computed(() =>
    this.tablesResponse()?.tables.map(({ table_id, name = '' }) => ({ value: table_id, name })),
  );
  /**
   * Id of the selected table. At first, this is the table in the link. Without a link, it is the store's only table, or
   * the one that the customer chose before.
   */
  protected readonly table_id = linkedSignal(() => {
    const tables = this.tablesResponse()?.tables ?? [];
    const currentId = this.state.now(state => state.deliveryMethodAddress.selectedDineInTable?.table_id);
    const preferredId = this.selectedTableIdFromLink() ?? (tables.length === 1 ? tables[0].table_id : currentId);
    return tables.find(({ table_id }) => table_id === preferredId)?.table_id ?? null;
  });
  protected readonly table = computed(() =>
    this.tablesResponse()?.tables.find(({ table_id }) => table_id === this.table_id()),
  );

  ngOnInit() {
    const onlyStoreId = this.hasSeveralStores() ? null : this.stores()[0]?.store_id;
    const store_id = this.selectedStoreFromLink() ?? onlyStoreId;
    if (!store_id) return;
    this.isPreloading.set(true);
    void this.loadTables(store_id);
  }

  protected async loadTables(store_id: string) {
    this.store_id.set(store_id);
    this.tablesResponse.set(null);
    this.loading.set(true);
    const result = await this.withErrorAlert(this.tablesService.fetch(store_id));
    if (this.destroyRef.destroyed || store_id !== this.store_id()) return;
    this.tablesResponse.set(result ?? null);
    const table = this.table();
    if (table && this.tables()?.length === 1 && !this.tablesService.usesTableAccount(table)) await this.confirm();
    this.loading.set(false);
    this.isPreloading.set(false);
  }

  protected async chooseStore() {
    const storesForSelection = this.stores().map(store => ({ ...store, hasTheOffer: store.dinein }));
    const store_id = await this.storeSwitch.choose({ storesForSelection, forDineinSelection: true });
    if (store_id) await this.loadTables(store_id);
  }

  protected async confirm() {
    const [store, table, auth_key] = [this.store(), this.table(), this.tablesResponse()?.onlyDineInAuth];
    if (!store?.dinein || !table) return;
    if (await this.tablesService.choose({ store_id: store.store_id, table, auth_key })) this.popup.close();
  }
}
