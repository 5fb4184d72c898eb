import { Injectable, computed, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { delay } from 'es-toolkit';
import { filter, firstValueFrom } from 'rxjs';
import { appIcon } from '../../core/pictures';
import type { GroupApp } from '../../core/records/group';
import { SetAppInitLoadingStep, SetGroupApp, type StartStep } from '../../core/store/app';
import { injectState } from '../../core/store/state';
import { appInfo } from '../../platform/app';
import { hideLaunchScreen } from '../../platform/launch-screen';
import { confirmBundle } from '../../platform/live-update';
import { nativePlatform } from '../../platform/native-platform';
import { isOutdated, publishedApp } from '../bundle-update/published-app';
import { AppBlock } from './app-block';
import { AppWindow } from './app-window';
import { Device } from './device';
import { Language } from './language';
import { LiveUpdate } from './live-update';
import { RequestFailures, requireRestart } from './request-failures';
import { Splash } from './splash';
import { StoreList } from './store-list';
import { Tenant } from './tenant';
import { Theme } from './theme';

/** Loads configuration, texts, theme and stores, and shows the first page. */
@Injectable({ providedIn: 'root' })
export class Startup {
  private readonly state = injectState();
  private readonly router = inject(Router);
  private readonly window = inject(AppWindow);
  private readonly failures = inject(RequestFailures);
  private readonly appBlock = inject(AppBlock);
  private readonly device = inject(Device);
  private readonly tenant = inject(Tenant);
  private readonly stores = inject(StoreList);
  private readonly language = inject(Language);
  private readonly theme = inject(Theme);
  private readonly liveUpdate = inject(LiveUpdate);
  private readonly splash = inject(Splash);
  private readonly step = this.state.select(state => state.appInitLoading.appInitLoadingStep);

  /** True once the first page can be displayed. */
  readonly isReady = computed(
    () => this.step() === 'app-loaded' && this.theme.isApplied() && this.language.isReady() && this.splash.isDone(),
  );

  async run() {
    this.failures.startListening();
    this.window.startListening();
    try {
      await this.showFirstPage();
    } catch (error) {
      console.error(error);
      this.state.dispatch(requireRestart('groupApp'));
    }
  }

  private async showFirstPage() {
    this.language.preloadSavedLanguage();
    const app = nativePlatform() ? await this.readPhoneApp() : undefined;
    this.device.detect(app?.version);
    const group = await this.tenant.load(app?.id);
    if (!group) return;

    this.language.start(group);
    this.applyGroup(group, app?.version);
    void this.stores.load(group);
    void this.theme.load(group);

    this.setStep('check-update');
    this.liveUpdate.followChannel();
    const isUpdateDone = !app || (await this.preparePhone());
    void this.splash.show(group, isUpdateDone);
    this.setStep('update-checked');
    this.setStep('app-loaded');
    void this.watchFirstPage();
  }

  /**
   * Offers a restart if the first page doesn't load within 30 seconds. Without a connection, browsers would wait for
   * minutes.
   */
  private async watchFirstPage() {
    const navigationEnds = this.router.events.pipe(filter(event => event instanceof NavigationEnd));
    const firstPageOpened = this.router.navigated || firstValueFrom(navigationEnds);
    if (await Promise.race([firstPageOpened, delay(30_000)])) return;
    void this.failures.offerRestart();
    await firstPageOpened;
    this.failures.withdrawRestart();
  }

  private async readPhoneApp() {
    void confirmBundle();
    return appInfo();
  }

  private preparePhone() {
    void hideLaunchScreen();
    void import('../../platform/system-bars').then(({ styleSystemBars }) => styleSystemBars());
    return this.liveUpdate.installUpdate();
  }

  /**
   * Opens the update page if the phone app is too old, even while the group takes no orders. Otherwise, blocks the app
   * while the group takes no orders.
   */
  private applyGroup(group: GroupApp, version?: string) {
    const system = nativePlatform();
    const isTooOld = system && version && isOutdated(version, publishedApp(group, system));
    this.state.dispatch(new SetGroupApp(isTooOld ? { ...group, onlyOrderAppSuspended: false } : group));
    // The icon in the browser's tab
    document.querySelector('[rel=icon]')?.setAttribute('href', appIcon(group) ?? 'data:,');
    if (isTooOld) void this.router.navigateByUrl('/bundle-update', { replaceUrl: true });
    else if (group.onlyOrderAppSuspended) void this.appBlock.show(group);
  }

  private setStep(step: StartStep) {
    this.state.dispatch(new SetAppInitLoadingStep(step));
  }
}
