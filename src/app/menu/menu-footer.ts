import { ChangeDetectionStrategy, Component, computed, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { settings } from '../../core/settings';
import { selectWindowWidth } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { version } from '../../core/version';
import { injectDarkMode } from '../../frame/dark-mode';
import { AnimationComponent } from '../../ui/animation';
import { IconComponent } from '../../ui/icon';

/** Dark mode switch, imprint of the store, and credits with the app's version. */
@Component({
  selector: 'app-menu-footer',
  imports: [AnimationComponent, IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.developer]': 'isDeveloperMode()' },
  templateUrl: './menu-footer.html',
  styleUrl: './menu-footer.scss',
})
export class MenuFooterComponent {
  protected readonly version = version;
  protected readonly settings = settings();

  private readonly state = injectState();
  protected readonly group = this.state.group;
  protected readonly isDeveloperMode = this.state.select(state => state.developerMode.developerMode);

  private readonly theme = this.state.select(state => state.groupApp.selectedTheme);
  protected readonly darkMode = injectDarkMode();
  private readonly alwaysWhite = getComputedStyle(document.documentElement).getPropertyValue('--showWhiteLogoVelmora');
  protected readonly isLogoWhite = computed(() => this.darkMode.dark() || Boolean(this.alwaysWhite));
  /** True while the logo is animated, which happens once after each change of the theme. */
  protected readonly isAnimating = linkedSignal({ source: this.theme, computation: Boolean });

  /**
   * Store whose imprint is shown, because the payment gateway `nexi` requires one. `null` if the store doesn't use
   * `nexi`, or if the group has several stores.
   */
  protected readonly imprintStore = this.state.select(({ stores }) => {
    const [store, ...others] = stores.stores ?? [];
    return !others.length && store?.paymentGateways?.nexi?.active ? store : null;
  });

  /**
   * True if the credits are a link. In narrow windows with a tab bar they are plain text, because customers would tap a
   * link by accident.
   */
  protected readonly hasLink = this.state.select(
    state => !state.groupApp.groupApp?.design_settings?.menuFooterTabs || (selectWindowWidth(state) ?? 0) >= 600,
  );
}
