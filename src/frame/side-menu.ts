import { Injectable, Type, computed, linkedSignal, signal } from '@angular/core';
import { fromEvent } from 'rxjs';
import { hasOwnTabs } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { startControls } from '../ui/controls';
import { injectDialogs } from '../ui/dialogs';
import { lazyOnce } from '../ui/lazy-load';

type MenuComponent = Type<unknown> | null;

/**
 * State of the side menu. In wide windows, the menu is always visible beside the page. In others, it opens above the
 * page.
 */
@Injectable({ providedIn: 'root' })
export class SideMenu {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly isRequested = signal(false);
  private readonly loadedComponent = signal<MenuComponent>(null);

  readonly load = lazyOnce(async () => {
    const [{ SideMenuComponent }] = await Promise.all([import('../app/menu/side-menu'), startControls()]);
    this.loadedComponent.set(SideMenuComponent);
  });

  readonly exists = computed(() => !!this.state.group() && !hasOwnTabs(this.state.group()));
  readonly isBeside = this.state.select(state => state.windowInfo.sideMenuIsOpen);
  /** True while the menu covers the page, which is then inert. */
  readonly isOpenAbove = computed(
    () => this.exists() && this.isRequested() && !this.isBeside() && !!this.loadedComponent(),
  );

  /** Component of the menu; null until it is first needed. */
  readonly component = linkedSignal<MenuComponent, MenuComponent>({
    source: () => (this.isBeside() || this.isOpenAbove() ? this.loadedComponent() : null),
    computation: (neededComponent, previous) => neededComponent ?? previous?.value ?? null,
  });

  async open() {
    this.isRequested.set(true);
    // Doesn't open the menu if the customer taps elsewhere while it is loading.
    const otherTaps = fromEvent(document, 'click', { capture: true }).subscribe(() => this.close());
    await this.dialogs.loadWithSpinner(this.load());
    otherTaps.unsubscribe();
    if (!this.loadedComponent()) this.close();
  }

  close() {
    this.isRequested.set(false);
  }
}
