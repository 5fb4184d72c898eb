import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { storeHomePicture } from '../core/pictures';
import { injectState } from '../core/store/state';
import { LoginPopupsService } from '../customer/sign-in/login-popups';
import { LanguageSelectionComponent } from '../frame/language-selection';
import { PageComponent } from '../frame/page';
import { StoreSwitch } from '../ordering/stores/store-switch';
import { onBackButton } from '../ui/back-button';
import { confirmExit } from '../ui/confirm-exit';
import { injectDialogs } from '../ui/dialogs';
import { IconComponent } from '../ui/icon';
import { PictureComponent } from '../ui/picture';
import { storeName } from '../ui/texts/store-name';
import { catalogPath } from './catalog-path';

/** Home page of booking apps. Each store has a card that opens the store's services. */
@Component({
  selector: 'app-reservation-home',
  imports: [IconComponent, LanguageSelectionComponent, PageComponent, PictureComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-page screen="homepage" [title]="state.group()?.app_name ?? ''" [tabs]="false">
      <span slot="title"></span>
      <app-language-selection slot="end" />
      @switch (state.visitor()) {
        @case ('guest') {
          <button
            slot="end"
            type="button"
            class="icon-button"
            [attr.aria-label]="'reservation-app.login' | translate"
            (click)="loginPopups.openLogin()"
          >
            <app-icon src="assets/icons/login.svg" />
          </button>
        }
        @case ('unidentified')
        @case ('customer') {
          <span slot="end" class="signed-in" role="img" [attr.aria-label]="'reservation-app.signed-in' | translate">
            <app-icon src="assets/icons/user.svg" />
          </span>
        }
      }

      <h1>
        {{ 'reservation-app.welcome' | translate }}
        <strong>{{ state.group()?.app_name }}</strong>
      </h1>
      <p>{{ 'reservation-app.easyAndFast' | translate }}</p>
      <div class="stores">
        @for (store of stores(); track store.store_id) {
          <button type="button" (click)="goToCatalog(store.store_id)">
            @if (pictureOf(store); as picture) {
              <app-picture ratio="2" urgent [src]="picture" />
            }
            <span>{{ nameOf(store, state.language()) }}</span>
          </button>
        }
      </div>
    </app-page>
  `,
  styleUrl: './home.scss',
})
export class ReservationHomePage {
  protected readonly state = injectState();
  protected readonly loginPopups = inject(LoginPopupsService);
  private readonly router = inject(Router);
  private readonly storeSwitch = inject(StoreSwitch);
  protected readonly stores = this.state.select(({ stores }) => stores.stores ?? []);
  protected readonly pictureOf = storeHomePicture;
  protected readonly nameOf = storeName;

  constructor() {
    const dialogs = injectDialogs();
    onBackButton(() => void confirmExit(dialogs));
  }

  protected async goToCatalog(store_id: string) {
    if (await this.storeSwitch.change(store_id)) await this.router.navigateByUrl(catalogPath, { replaceUrl: true });
  }
}
