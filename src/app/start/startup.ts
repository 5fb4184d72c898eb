import { Injectable, computed, inject } from '@angular/core';
import { SetAppInitLoadingStep, SetGroupApp } from '../../core/store/app';
import { injectState } from '../../core/store/state';
import { appInfo } from '../../platform/app';
import { phone } from '../../platform/phone';
import { AppWindow } from './app-window';
import { Device } from './device';
import { Language } from './language';
import { StoreList } from './store-list';
import { Tenant } from './tenant';
import { Theme } from './theme';

/** Walks the app from an empty page to the first one that the customer sees. */
@Injectable({ providedIn: 'root' })
export class Startup {
  private readonly state = injectState();
  private readonly device = inject(Device);
  private readonly tenant = inject(Tenant);
  private readonly stores = inject(StoreList);
  private readonly language = inject(Language);
  private readonly theme = inject(Theme);
  private readonly step = this.state.select(state => state.appInitLoading.appInitLoadingStep);

  /** What the window shows. Loyalty and reservation groups have a frame of their own. */
  readonly view = computed(() => {
    const group = this.state.group();
    if (!group || this.step() !== 'app-loaded' || !this.theme.applied() || !this.language.ready()) return 'loading';
    return group.only_loyalty_app || group.active_reservation_app ? 'page' : 'menu-and-page';
  });

  constructor() {
    inject(AppWindow);
  }

  async run() {
    this.language.prepare();
    const app = phone() ? await appInfo() : undefined;
    this.device.detect(app?.version);

    const group = await this.tenant.load(app?.id);
    if (!group) return;
    this.language.start(group);
    this.state.dispatch(new SetGroupApp(group), new SetAppInitLoadingStep('check-update'));
    void this.stores.load(group.group);
    void this.theme.load(group);

    this.state.dispatch(new SetAppInitLoadingStep('update-checked'));
    this.state.dispatch(new SetAppInitLoadingStep('app-loaded'));
  }
}
