import { ChangeDetectionStrategy, Component, ElementRef, inject } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { TranslatePipe } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { DataStorageService, responseOrNull } from '../../core/data/data-storage';
import { SetHallOfFame } from '../../core/store/loyalty';
import { injectState } from '../../core/store/state';
import { injectListLoader } from '../../customer/lists/list-loader';
import { ListStatusComponent } from '../../customer/lists/list-status';
import { injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';
import { AvatarComponent } from '../avatar';
import { RankComponent } from './rank';

/** Ranking of the customers who bought the most products, with the customer's own row marked. */
@Component({
  selector: 'app-hall-of-fame',
  imports: [AvatarComponent, IonBadge, ListStatusComponent, PopupShellComponent, RankComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="loyaltySystem.hof.hof">
      @if (ranking(); as ranking) {
        <table>
          <thead>
            <tr>
              <th>{{ 'loyaltySystem.hof.place' | translate }}</th>
              <th></th>
              <th>{{ 'loyaltySystem.hof.full-name' | translate }}</th>
              <th>{{ 'loyaltySystem.hof.products' | translate }}</th>
            </tr>
          </thead>
          <tbody>
            @for (entry of ranking; track entry.customer_id) {
              @let isOwnEntry = entry.customer_id === user()?.customer_id;
              <tr [id]="isOwnEntry ? 'currentUser' : null" [class.own]="isOwnEntry">
                <td><app-rank [rank]="entry.rank" /></td>
                <td><app-avatar [customer]="entry" /></td>
                <td>
                  {{ entry.firstName }} {{ entry.lastName }}
                  {{ isOwnEntry ? ('loyaltySystem.hof.you' | translate) : '' }}
                </td>
                <td>
                  <ion-badge>{{ entry.products }}</ion-badge>
                </td>
              </tr>
            }
          </tbody>
        </table>
      } @else {
        <app-list-status [list]="list" />
      }
    </app-popup-shell>
  `,
  styles: `
    table {
      width: 100%;
      border-collapse: collapse;
    }

    th,
    td {
      padding: var(--space-2) var(--space-1);
      text-align: start;

      &:last-child {
        text-align: end;
      }
    }

    td:nth-child(3) {
      width: 100%;
      overflow-wrap: anywhere;
    }

    th {
      background: var(--line);
      overflow-wrap: normal;
      /* Keeps the header narrow if the browser's text is enlarged, so that the names have enough space. */
      font-size: min(var(--type-xs), 4vw);
    }

    tbody tr:nth-child(odd) {
      background: var(--soft);
    }

    .own {
      font-weight: 700;
    }

    app-rank {
      width: 40px;
      font-size: 40px;
    }

    app-avatar {
      --avatar-corner: 4px;
      font-size: 40px;
    }
  `,
})
export class HallOfFameComponent {
  readonly popup = injectPopup();
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);

  protected readonly user = this.state.user;
  /** The previous ranking stays visible until the new one has loaded. */
  protected readonly ranking = this.state.select(({ loyaltySystem }) => loyaltySystem.hallOfFame);
  protected readonly list = injectListLoader(() => this.fetchHallOfFame(), this.ranking);

  constructor() {
    const host: HTMLElement = inject(ElementRef).nativeElement;
    void this.list.load();
    this.state
      .watch(({ loyaltySystem }) => loyaltySystem.hallOfFame, { audit: 1000 })
      .pipe(filter(Boolean))
      .subscribe(() => host.querySelector('#currentUser')?.scrollIntoView({ behavior: 'smooth', block: 'nearest' }));
  }

  private async fetchHallOfFame() {
    const response = await responseOrNull(this.data.fetchHallOfFame());
    // A response without `ranking` leaves the list as it was.
    if (response?.success) this.state.dispatch(new SetHallOfFame(response.ranking ?? this.ranking() ?? []));
    return response;
  }
}
