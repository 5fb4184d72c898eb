import {
  ChangeDetectionStrategy,
  Component,
  DOCUMENT,
  ElementRef,
  afterNextRender,
  afterRenderEffect,
  booleanAttribute,
  computed,
  inject,
  input,
  viewChild,
} from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe, translate } from '@ngx-translate/core';
import { hasOwnTabs } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { AnalyticsService } from '../customer/analytics/analytics';
import { needBackEntry, onBackButton } from '../ui/back-button';
import { DoubleTapGuard } from '../ui/double-tap-guard';
import { IconComponent } from '../ui/icon';
import { LumoUpdateErrorComponent } from './lumo-update-error';
import { MenuButtonComponent } from './menu-button';
import { MenuFooterTabsComponent } from './menu-footer-tabs';
import { NoInternetConnectionComponent } from './no-internet-connection';

/**
 * Layout of every page. Slots: "start", "title" and "end" in the bar, "header" below the bar, "footer" above the tabs.
 * A page can set `--page-width` for its column, `--page-background`, `--bar-background` and `--bar-color`.
 */
@Component({
  selector: 'app-page',
  imports: [
    IconComponent,
    LumoUpdateErrorComponent,
    MenuButtonComponent,
    MenuFooterTabsComponent,
    NoInternetConnectionComponent,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  // Removes the attribute `title`, which browsers would show as a tooltip.
  host: { '[attr.title]': 'null' },
  templateUrl: './page.html',
  styleUrl: './page.scss',
})
export class PageComponent {
  readonly title = input('');
  /** Name of the page in usage statistics. */
  readonly screen = input<string>();
  /** URL of the parent page. If it is set, there is a back button instead of the menu button. */
  readonly back = input<string>();
  readonly bar = input(true);
  readonly tabs = input(true);
  /**
   * True if the content fills the page without padding and scrolls by itself, as a map or the catalog does. If a list
   * scrolls, it needs the attribute `data-scroller`, so that keys scroll it before it has the focus.
   */
  readonly filled = input(false, { transform: booleanAttribute });

  private readonly state = injectState();
  /** Also true without `back` in loyalty apps and booking apps: outside their tabs, they have no menu button. */
  protected readonly hasBackButton = computed(() => !!this.back() || (this.tabs() && hasOwnTabs(this.state.group())));
  protected readonly isIOS = this.state.select(state => state.platformInfo.iOSPlatform);
  private readonly router = inject(Router);
  private readonly content = viewChild.required<ElementRef<HTMLElement>>('content');

  constructor() {
    inject(DoubleTapGuard).block();
    const analytics = inject(AnalyticsService);
    const [document, name] = [inject(DOCUMENT), translate(this.title)];
    // Title for browser tabs, bookmarks and screen readers.
    afterRenderEffect(() => {
      const names = new Set([name(), this.state.group()?.app_name].filter(Boolean));
      if (names.size) document.title = [...names].join(' · ');
    });
    afterNextRender(() => {
      const screen = this.screen();
      if (screen) analytics.pageView(screen);
      // Moves the focus to the new page, so that keys scroll it and screen readers begin with it.
      if (this.router.navigated) this.content().nativeElement.focus({ preventScroll: true });
    });
    // For guests on a table's account, the catalog replaces the home page.
    const homeScreen = this.state.select(({ auth }) => (auth.user?.only_dinein ? 'catalog' : 'homepage'));
    needBackEntry(() => this.screen() !== homeScreen());
    needBackEntry(() => !!this.back());
    // The priority is lower than the default (100), so that pages with something to undo handle the back button first.
    onBackButton(() => this.goBack(), 90);
  }

  protected goBack() {
    void this.router.navigateByUrl(this.back() ?? '/homepage', { replaceUrl: true });
  }
}
