import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { storeIcon } from '../core/pictures';
import type { Store } from '../core/records/store';
import { injectState } from '../core/store/state';
import { SegmentComponent } from '../ui/segment';
import { SelectComponent } from '../ui/select';
import { storeName } from '../ui/texts/store-name';

/** Chooses the store whose information is displayed. The store to order from doesn't change. */
@Component({
  selector: 'app-store-choice',
  imports: [SegmentComponent, SelectComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (showsButtons()) {
      <app-segment [options]="options()" [value]="chosen()" (choose)="choose.emit($event)" />
    } @else {
      <app-select
        label="store-schedule.select-store"
        [options]="options()"
        [value]="chosen()"
        (valueChange)="$event && choose.emit($event)"
      />
    }
  `,
  styles: `
    :host {
      display: block;
      max-width: 400px;
      margin: 0 auto var(--space-4);
    }
  `,
})
export class StoreChoiceComponent {
  readonly stores = input.required<Store[]>();
  readonly chosen = input.required<string | null>();
  readonly choose = output<string>();

  private readonly state = injectState();
  protected readonly showsButtons = computed(
    () =>
      this.state.group()?.store_change_catalog_buttons &&
      !this.state.currentStore()?.virtual_store_change_hyper_categories_buttons,
  );
  protected readonly options = computed(() =>
    this.stores().map(store => {
      const name = storeName(store, this.state.language(), this.showsButtons() ? 'button' : 'chooser');
      return { value: store.store_id, label: name, name, picture: storeIcon(store) };
    }),
  );
}
