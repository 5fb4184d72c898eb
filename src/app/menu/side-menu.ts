import { ChangeDetectionStrategy, Component, ElementRef, afterRenderEffect, inject, viewChild } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonBadge } from '@ionic/angular/ion-badge';
import { TranslatePipe } from '@ngx-translate/core';
import { defaultAvatar } from '../../core/pictures';
import { selectCurrentStore, selectLanguage } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { progressColour } from '../../customer/lists/reward-progress';
import { Session } from '../../customer/session/session';
import { SideMenu } from '../../frame/side-menu';
import { needBackEntry, onBackButton } from '../../ui/back-button';
import { DoubleTapGuard } from '../../ui/double-tap-guard';
import { IconComponent } from '../../ui/icon';
import { Spinner } from '../../ui/spinner';
import { storeName } from '../../ui/texts/store-name';
import { menuEntries } from './menu-entries';
import { MenuFooterComponent } from './menu-footer';
import { SideMenuHeaderLogoComponent } from './side-menu-header-logo';

/** Menu with all pages that are available to the customer. */
@Component({
  selector: 'app-side-menu',
  imports: [
    IconComponent,
    IonBadge,
    MenuFooterComponent,
    RouterLink,
    SideMenuHeaderLogoComponent,
    Spinner,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[class.above]': 'menu.isOpenAbove()',
    '[class.beside]': 'menu.isBeside()',
    '(document:keydown.escape)': 'menu.close()',
  },
  templateUrl: './side-menu.html',
  styleUrl: './side-menu.scss',
})
export class SideMenuComponent {
  protected readonly menu = inject(SideMenu);
  protected readonly session = inject(Session);
  protected readonly avatar = defaultAvatar();

  private readonly state = injectState();
  protected readonly customer = this.state.user;
  protected readonly currentPage = this.state.select(state => state.groupApp.activeRoute ?? 'homepage');
  protected readonly entries = this.state.select(menuEntries);
  /** While the visitor is unknown, a spinner replaces the entries, since they depend on the visitor. */
  protected readonly visitor = this.state.visitor;

  /** Name of the current store; empty if the group has only one store. */
  protected readonly storeName = this.state.select(state => {
    const store = selectCurrentStore(state);
    const hasSeveralStores = (state.stores.stores?.length ?? 0) > 1;
    return hasSeveralStores && store ? storeName(store, selectLanguage(state)) : '';
  });
  protected readonly tableName = this.state.select(({ auth, deliveryMethodAddress }) =>
    auth.user?.only_dinein && deliveryMethodAddress.dineIn ? deliveryMethodAddress.selectedDineInTable?.name : null,
  );

  protected readonly pointsBalance = this.state.select(({ auth, points: { userPoints, highestReward } }) => {
    const active = auth.user && userPoints?.pointsSystem?.active;
    if (!active) return null;
    const colour = highestReward ? progressColour(highestReward, active) : 'primary';
    return { active, colour, percent: highestReward?.user_points_percent };
  });

  private readonly closeButton = viewChild<ElementRef<HTMLElement>>('close');
  private formerFocus: HTMLElement | null = null;

  constructor() {
    onBackButton(() => this.menu.close(), 150, this.menu.isOpenAbove);
    needBackEntry(this.menu.isOpenAbove);
    const doubleTapGuard = inject(DoubleTapGuard);
    afterRenderEffect(() => {
      doubleTapGuard.block();
      if (this.menu.isOpenAbove()) {
        this.formerFocus = document.activeElement as HTMLElement;
        this.closeButton()?.nativeElement.focus();
      } else {
        this.formerFocus?.focus();
        this.formerFocus = null;
      }
    });
  }
}
