import { ChangeDetectionStrategy, Component } from '@angular/core';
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

/** Popup with the addresses, telephone numbers and emails of all stores. */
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
        @for (store of stores(); track store.store_id) {
          @for (number of telephonesOf(store); track $index) {
            <a [href]="'tel:' + number">
              <app-icon src="assets/icons/phone.svg" />
              <div>
                {{ number }} <small>{{ nameAmongSeveral(store) }}</small>
              </div>
            </a>
          }
        }
        <h3>Email</h3>
        @for (store of stores(); track store.store_id) {
          @if (store.vatEmailStore; as email) {
            <a [href]="'mailto:' + email">
              <app-icon src="assets/icons/mail.svg" />
              <div>
                {{ email }} <small>{{ nameAmongSeveral(store) }}</small>
              </div>
            </a>
          }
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

    small {
      display: block;
      color: var(--text-soft);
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
  protected readonly telephonesOf = telephonesOf;
  protected readonly nameOf = storeName;
  protected readonly addressOf = storeAddress;
  protected readonly latLngOf = storeLatLng;
  protected readonly openOnMap = openOnMap;

  /** Returns the name of a store, or an empty text if the group has no other store. */
  protected nameAmongSeveral(store: Store) {
    return this.stores().length > 1 ? storeName(store, this.state.language()) : '';
  }

  protected openInfo(reservationAppStore: Store) {
    void this.dialogs.open(storeSchedulePopup, { reservationAppStore });
  }
}
