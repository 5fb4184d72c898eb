import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../core/store/state';
import { ScanCodeComponent } from '../ui/scan-code';
import { levelName } from './card-levels';

/** Member card with a code by which the store recognises the customer. Guests see a sample card. */
@Component({
  selector: 'app-booking-member-card',
  imports: [ScanCodeComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <b>{{ state.group()?.app_name }}</b>
    @if (state.user(); as user) {
      <span>{{ level() }}</span>
      <span>CARD</span>
      <span class="name">{{ name() }}</span>
      @if (user.customer_id; as code) {
        <app-scan-code [code]="code" [size]="80" />
      }
    } @else {
      <span>{{ 'reservation-app.vipCard' | translate }}</span>
    }
  `,
  styles: `
    /* Size of a bank card. */
    :host {
      display: flex;
      position: relative;
      flex-direction: column;
      gap: var(--space-1);
      width: 85mm;
      max-width: 100%;
      min-height: 54mm;
      margin: auto;
      padding: var(--space-4) var(--space-5);
      overflow: hidden;
      border-radius: 20px;
      background:
        radial-gradient(circle at 100% 0%, rgb(255 255 255 / 22%) 45%, transparent 45.5%),
        radial-gradient(circle at 10% 130%, rgb(255 255 255 / 14%) 50%, transparent 50.5%), var(--ion-color-primary);
      color: var(--ion-color-primary-contrast);
      font-weight: 600;
      letter-spacing: 0.08em;
    }

    b {
      font-size: var(--type-l);
      letter-spacing: 0;
    }

    .name {
      max-width: calc(100% - 90px);
      margin-top: auto;
      font-size: var(--type-xs);
    }

    app-scan-code {
      position: absolute;
      right: var(--space-4);
      bottom: var(--space-4);
    }
  `,
})
export class BookingMemberCardComponent {
  protected readonly state = injectState();

  protected readonly level = computed(() => {
    const level = this.state.user()?.current_loyalty_card_level;
    return level?.id ? levelName(level, this.state.language()) : 'MEMBERS';
  });
  /** Full name in upper case. Greek rules also remove the accents. */
  protected readonly name = computed(() => {
    const { firstName = '', lastName = '' } = this.state.user() ?? {};
    return `${firstName} ${lastName}`.toLocaleUpperCase('el');
  });
}
