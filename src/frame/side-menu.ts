import { Injectable, computed, signal } from '@angular/core';
import { injectState } from '../core/store/state';

/** The side menu, as pages know it: it stands beside them in wide windows and opens above them in others. */
@Injectable({ providedIn: 'root' })
export class SideMenu {
  private readonly state = injectState();
  private readonly asked = signal(false);

  /** Groups that only collect points or take bookings have a navigation of their own. */
  readonly exists = computed(() => {
    const group = this.state.group();
    return Boolean(group && !group.only_loyalty_app && !group.active_reservation_app);
  });
  readonly beside = this.state.select(state => state.windowInfo.sideMenuIsOpen);
  readonly above = computed(() => this.exists() && this.asked() && !this.beside());

  open() {
    this.asked.set(true);
  }

  close() {
    this.asked.set(false);
  }
}
