import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe } from '@ngx-translate/core';
import { DataStorageService, responseOrNull } from '../../core/data/data-storage';
import { LocalStorage } from '../../core/data/local-storage';
import { CustomerLists } from '../../customer/lists/customer-lists';
import { Session } from '../../customer/session/session';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';

/** Returns a function that transfers points and member number of an old card to the customer. */
export function injectPointsTransfer() {
  const data = inject(DataStorageService);
  const session = inject(Session);
  const customerLists = inject(CustomerLists);

  return async (memberNumberPhone: string) => {
    const response = await responseOrNull(data.migrateCustomerPoints({ memberNumberPhone }));
    // Reloads the customer and the points, because the WebSocket may be disconnected and not report the changes.
    if (response?.success) void Promise.all([session.loadCustomer(), customerLists.loadPoints()]);
    return response;
  };
}

/** Popup to transfer the points of an old member card, from before this app existed. */
@Component({
  selector: 'app-migrate-points',
  imports: [IonButton, IonInput, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="loyaltySystem.loyalty-more-page.migrate-points">
      <div class="stage">
        <form [inert]="busy()" (submit)="migrate(); $event.preventDefault()">
          <p>{{ 'loyaltySystem.loyalty-more-page.migrate-points-info-message' | translate }}</p>
          <ion-input
            name="number"
            type="tel"
            fill="outline"
            labelPlacement="floating"
            [label]="'loyaltySystem.old-card.member-number' | translate"
            [placeholder]="'loyaltySystem.old-card.write-here' | translate"
            clearInput
            [maxlength]="10"
            [value]="number()"
            (ionInput)="number.set($event.detail.value ?? '')"
          />
          <ion-button type="submit" [disabled]="busy() || !number()">
            {{ 'loyaltySystem.loyalty-more-page.migrate' | translate }}
          </ion-button>
          <ion-button fill="clear" (click)="denyOldCard()">{{
            'loyaltySystem.no-old-member-number' | translate
          }}</ion-button>
        </form>
        @if (busy()) {
          <div class="progress" role="status">
            <p>{{ 'loyaltySystem.old-card.under-way' | translate }}</p>
            <i [class.done]="isDone()"></i>
            <small>{{ 'loyaltySystem.old-card.takes' | translate }}</small>
          </div>
        }
      </div>
    </app-popup-shell>
  `,
  styles: `
    .stage {
      display: grid;

      > * {
        display: grid;
        grid-area: 1 / 1;
        gap: var(--space-4);
      }
    }

    /* Hides the form but keeps its size and the typed number. */
    form[inert] {
      opacity: 0;
    }

    .progress {
      align-content: center;
      text-align: center;
    }

    i {
      height: 6px;
      overflow: hidden;
      border-radius: var(--round);
      background: var(--line);

      &::before {
        display: block;
        height: 100%;
        background: var(--accent);
        transform-origin: left;
        animation: fill 15s linear both;
        content: '';
      }
    }

    .done::before {
      animation: none;
    }

    @keyframes fill {
      from {
        transform: scaleX(0);
      }
    }
  `,
})
export class MigratePointsComponent {
  readonly popup = injectPopup();
  private readonly dialogs = injectDialogs();
  private readonly localStorage = inject(LocalStorage);
  private readonly transferPoints = injectPointsTransfer();

  protected readonly number = signal('');
  protected readonly busy = signal(false);
  protected readonly isDone = signal(false);

  protected async migrate() {
    if (this.busy() || !this.number()) return;
    this.busy.set(true);
    const response = await this.transferPoints(this.number());
    this.isDone.set(!!response?.success);
    if (response?.success) await this.dialogs.alert('success');
    else if (response)
      await this.dialogs.alert(this.dialogs.serverMessage(response, 'loyaltySystem'), { header: 'error' });
    else if (response === null) await this.dialogs.alertUnreachable();
    this.busy.set(false);
    if (response?.success) this.popup.close();
  }

  /** Remembers that the customer never had an old card, so that the member card no longer offers the transfer. */
  protected async denyOldCard() {
    const isConfirmed = await this.dialogs.confirm('loyaltySystem.old-card.never-had', {
      header: 'loyaltySystem.old-card.sure',
    });
    if (isConfirmed) this.localStorage.write('noOldMemberNumberConfirmed', Date.now());
  }
}
