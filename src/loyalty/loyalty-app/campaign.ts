import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { campaignPicture } from '../../core/pictures';
import type { LoyaltyProduct, LoyaltyProductRule } from '../../core/records/loyalty';
import { injectState } from '../../core/store/state';
import { injectPopup } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { PictureComponent } from '../../ui/picture';
import { PopupShellComponent } from '../../ui/popup-shell';
import { MarkupPipe } from '../../ui/texts/markup';
import { textFor } from '../../ui/texts/text-for';
import { StoreDatePipe } from '../store-date';

/** Details of a stamp card: description, validity and the number of missing stamps. */
@Component({
  selector: 'app-campaign-item-information',
  imports: [IconComponent, MarkupPipe, PictureComponent, PopupShellComponent, StoreDatePipe, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @let campaign = this.campaign();
    <app-popup-shell [title]="textFor(campaign.title, language(), 'el')">
      <app-picture ratio="16 / 9" fallback="assets/icons/gift.svg" [src]="picture()" />
      <p class="state">
        @if (missingStamps() <= 0) {
          <b>{{ 'loyaltySystem.gift-available' | translate }}</b>
        } @else {
          {{ 'loyaltySystem.campaign-item.need-more' | translate }} <b>{{ missingStamps() }}</b>
          {{ 'loyaltySystem.campaign-item.to-get-gift' | translate }}
        }
      </p>
      <div class="prose" [innerHTML]="textFor(campaign.description, language(), 'el') | markup"></div>
      @if (campaign.activeFrom && campaign.activeTo) {
        <p class="dates">
          <app-icon src="assets/icons/calendar.svg" />
          @let from = campaign.activeFrom | storeDate: 'dd/MM/yy';
          @let to = campaign.activeTo | storeDate: 'dd/MM/yy';
          <span [innerHTML]="'loyaltySystem.campaign-item.valid' | translate: { from, to } | markup"></span>
        </p>
      }
    </app-popup-shell>
  `,
  styles: `
    .state {
      margin: var(--space-4) 0;
      padding: var(--space-2);
      border-radius: var(--corner);
      background: var(--accent-soft);
      text-align: center;
    }

    .dates {
      display: flex;
      gap: var(--space-2);
      align-items: center;
      margin-top: var(--space-4);
      color: var(--text-soft);

      app-icon {
        font-size: 20px;
      }
    }
  `,
})
export class CampaignItemInformationComponent {
  readonly campaign = input.required<LoyaltyProductRule>();
  readonly userLoyaltyProducts = input.required<LoyaltyProduct[]>();

  readonly popup = injectPopup();
  private readonly state = injectState();
  protected readonly language = this.state.language;
  protected readonly textFor = textFor;
  protected readonly picture = computed(() => campaignPicture(this.state.group(), this.campaign()));
  /** All active products of the card's type count as stamps, even if they belong to another card. */
  protected readonly missingStamps = computed(() => {
    const { product_type, target_quantity = 0 } = this.campaign();
    const boughtProducts = this.userLoyaltyProducts().filter(
      ({ type, status }) => type === product_type && status === 'active',
    );
    return Number(target_quantity) - boughtProducts.length;
  });
}
