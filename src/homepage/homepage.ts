import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { groupLogo, headerLogo } from '../core/pictures';
import type { AppState } from '../core/store/root';
import { selectGroup, selectVisitor } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { AnalyticsService } from '../customer/analytics/analytics';
import { FreshLoginComponent } from '../customer/sign-in/fresh-login';
import { LoginButtonComponent } from '../customer/sign-in/login-button';
import { LanguageSelectionComponent } from '../frame/language-selection';
import { PageComponent } from '../frame/page';
import { SideMenu } from '../frame/side-menu';
import { PointSystemComponent } from '../loyalty/points/point-system';
import { InfoMessageBoard } from '../ordering/info-messages/info-message-board';
import { InfoMessageCardComponent } from '../ordering/info-messages/info-message-card';
import { StoreChange } from '../ordering/stores/store-change';
import { onBackButton } from '../ui/back-button';
import { confirmExit } from '../ui/confirm-exit';
import { injectDialogs } from '../ui/dialogs';
import { IconComponent } from '../ui/icon';
import { SpinnerLabelDirective } from '../ui/spinner-label';
import { injectGroupText } from '../ui/texts/group-text';
import { MarkupPipe } from '../ui/texts/markup';
import { HomeBackgroundComponent } from './background';
import { CardIconsComponent } from './card-icons';
import { homeLayout, offersFor } from './layout';
import { OrderButtonsComponent } from './order-buttons';
import { slideUrls } from './slides';
import { StoreButtonsComponent } from './store-buttons';
import { HomepageUpperSliderComponent } from './upper-slider';

function selectOffers(state: AppState) {
  const { customerOrders: orders, kioskCustomerOrders: kioskOrders } = state.auth;
  return offersFor(selectVisitor(state), { orders, kioskOrders }, selectGroup(state));
}

/** Home page: messages, offers, and the buttons that start or continue an order. */
@Component({
  selector: 'app-homepage',
  imports: [
    CardIconsComponent,
    FreshLoginComponent,
    HomeBackgroundComponent,
    HomepageUpperSliderComponent,
    IconComponent,
    InfoMessageCardComponent,
    LanguageSelectionComponent,
    LoginButtonComponent,
    MarkupPipe,
    NgTemplateOutlet,
    OrderButtonsComponent,
    PageComponent,
    PointSystemComponent,
    SpinnerLabelDirective,
    StoreButtonsComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './homepage.html',
  styleUrl: './homepage.scss',
})
export class HomepagePage {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  protected readonly menu = inject(SideMenu);
  protected readonly messages = new InfoMessageBoard('home');
  protected readonly groupText = injectGroupText();

  protected readonly group = this.state.group;
  protected readonly user = this.state.user;
  protected readonly store = this.state.currentStore;
  protected readonly design = computed(() => this.group()?.design_settings);
  protected readonly hasPlainMenuButton = computed(
    () => this.design()?.menuButtonOnlyIcon && !this.design()?.simplified_homepage,
  );

  protected readonly visitor = this.state.visitor;

  private readonly stores = this.state.select(({ stores }) => stores.stores ?? []);
  private readonly windowSize = this.state.select(({ windowInfo }) => windowInfo.windowDimensions);
  private readonly pictureOptions = this.state.select(({ groupApp, platformInfo }) => ({
    ratio: groupApp.imageSettings?.imageRatio,
    webp: groupApp.webp,
    browser: platformInfo.browserPlatform,
  }));

  protected readonly offers = this.state.select(selectOffers);
  /** True once the offers have been unknown for five seconds. Without a WebSocket, they stay unknown. */
  private readonly areOffersLate = toSignal(this.state.watch(state => !selectOffers(state), { debounce: 5000 }));
  protected readonly layout = computed(() => {
    const [group, size, stores] = [this.group(), this.windowSize(), this.stores()];
    const offers = this.offers() ?? (this.areOffersLate() ? [] : undefined);
    return group && size && homeLayout(size, group, { offers, stores, store: this.store() });
  });
  protected readonly slides = computed(() => {
    const { group = '', homeImages } = this.group() ?? {};
    return slideUrls(group, homeImages, this.pictureOptions());
  });
  protected readonly logoUrl = computed(() => groupLogo(this.group(), this.pictureOptions().webp ? 'webp' : 'png'));
  protected readonly headerLogoUrl = computed(() => headerLogo(this.group(), this.state.isDark()));

  constructor() {
    // Restores the saved store and order type before the buttons are rendered.
    inject(StoreChange).startListening();
    inject(AnalyticsService).report('home_page_loaded');
    onBackButton(() => void confirmExit(this.dialogs));
  }
}
