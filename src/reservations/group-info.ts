import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { storeSchedulePopup } from '../account/popups';
import type { Store } from '../core/records/store';
import { injectState } from '../core/store/state';
import { storeLatLng } from '../ordering/address/areas';
import { openOnMap } from '../platform/browser';
import { injectDialogs } from '../ui/dialogs';
import { IconComponent } from '../ui/icon';
import { PopupShellComponent } from '../ui/popup-shell';
import { storeAddress, storeName, telephonesOf } from '../ui/texts/store-name';
import { GroupLogoComponent } from './group-logo';

/** Popup with the addresses of all stores, and telephone and e-mail of the current one. */
@Component({
  selector: 'app-group-info',
  imports: [GroupLogoComponent, IconComponent, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell back title="reservation-app.contact">
      <div class="column">
        <app-group-logo />
        <h3>{{ 'reservation-app.stores' | translate }}</h3>
        <ul>
          @for (store of stores(); track store.store_id) {
            @let name = nameOf(store, state.language());
            <li>
              @if (latLngOf(store); as latLng) {
                <button
                  type="button"
                  class="icon-button"
                  [attr.aria-label]="('reservation-app.map' | translate) + ': ' + name"
                  (click)="openOnMap(latLng)"
                >
                  <app-icon src="assets/icons/pin.svg" />
                </button>
              }
              <span>
                <b>{{ name }}</b>
                {{ addressOf(store, state.language()) }}
              </span>
              <button
                type="button"
                class="icon-button"
                [attr.aria-label]="('reservation-app.info' | translate) + ': ' + name"
                (click)="openInfo(store)"
              >
                <app-icon src="assets/icons/info.svg" />
              </button>
            </li>
          }
        </ul>
        <h3>{{ 'reservation-app.phone' | translate }}</h3>
        @for (number of telephones(); track $index) {
          <a [href]="'tel:' + number"><app-icon src="assets/icons/phone.svg" />{{ number }}</a>
        }
        <h3>Email</h3>
        @if (state.currentStore()?.vatEmailStore; as email) {
          <a [href]="'mailto:' + email"><app-icon src="assets/icons/mail.svg" />{{ email }}</a>
        }
      </div>
    </app-popup-shell>
  `,
  styles: `
    .column {
      max-width: 500px;
      margin: auto;
    }

    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }

    li {
      display: flex;
      gap: var(--space-2);
      align-items: center;
      min-height: 60px;
      padding: var(--space-2);
      border-bottom: 1px solid var(--line);
    }

    span {
      flex: 1;
      color: var(--text-soft);
      font-size: var(--type-xs);
    }

    b {
      display: block;
      color: var(--text);
      font-size: var(--type-s);
    }

    h3 {
      margin-top: var(--space-5);
    }

    a {
      display: flex;
      gap: var(--space-3);
      align-items: center;
      min-height: 48px;
      padding: 0 var(--space-4);
    }

    app-icon {
      font-size: 22px;
    }
  `,
})
export class GroupInfoComponent {
  protected readonly state = injectState();
  private readonly dialogs = injectDialogs();
  protected readonly stores = this.state.select(({ stores }) => stores.stores ?? []);
  protected readonly telephones = computed(() => telephonesOf(this.state.currentStore() ?? {}));
  protected readonly nameOf = storeName;
  protected readonly addressOf = storeAddress;
  protected readonly latLngOf = storeLatLng;
  protected readonly openOnMap = openOnMap;

  protected openInfo(reservationAppStore: Store) {
    void this.dialogs.open(storeSchedulePopup, { reservationAppStore });
  }
}
