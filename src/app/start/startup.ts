import { EnvironmentInjector, Injectable, afterNextRender, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import type { GroupApp } from '../../core/records/group';
import { SetAppInitLoadingStep, SetGroupApp, type StartStep } from '../../core/store/app';
import { injectState } from '../../core/store/state';
import { appInfo } from '../../platform/app';
import { hideLaunchScreen } from '../../platform/launch-screen';
import { confirmBundle } from '../../platform/live-update';
import { phone } from '../../platform/phone';
import { styleSystemBars } from '../../platform/system-bars';
import { injectDialogs } from '../../ui/dialogs';
import { isOutdated, publishedApp } from '../bundle-update/published-app';
import { blockStore } from '../popups';
import { AppWindow } from './app-window';
import { Device } from './device';
import { Language } from './language';
import { LiveUpdate } from './live-update';
import { RequestFailures, restartNeeded } from './request-failures';
import { startRooms } from './rooms';
import { Splash } from './splash';
import { StoreList } from './store-list';
import { Tenant } from './tenant';
import { Theme } from './theme';

/** Walks the app from an empty page to the first one that the customer sees. */
@Injectable({ providedIn: 'root' })
export class Startup {
  private readonly state = injectState();
  private readonly injector = inject(EnvironmentInjector);
  private readonly router = inject(Router);
  private readonly dialogs = injectDialogs();
  private readonly device = inject(Device);
  private readonly tenant = inject(Tenant);
  private readonly stores = inject(StoreList);
  private readonly language = inject(Language);
  private readonly theme = inject(Theme);
  private readonly liveUpdate = inject(LiveUpdate);
  private readonly splash = inject(Splash);
  private readonly step = this.state.select(state => state.appInitLoading.appInitLoadingStep);
  private rooms?: Promise<void>;

  /** There is something to show. */
  readonly ready = computed(
    () => this.step() === 'app-loaded' && this.theme.applied() && this.language.ready() && this.splash.done(),
  );

  constructor() {
    inject(RequestFailures);
    inject(AppWindow);
  }

  run = () => this.orRestart(() => this.walk());

  /** What runs without a screen: it wakes up behind the first page, or behind the spinner of one that needs it. */
  startRooms() {
    const { injector } = this;
    this.rooms ??= new Promise<void>(done => afterNextRender(() => setTimeout(done), { injector })).then(() =>
      this.orRestart(() => startRooms(injector)),
    );
  }

  private async walk() {
    this.language.prepare();
    const app = phone() ? await this.meetPhone() : undefined;
    this.device.detect(app?.version);
    const group = await this.tenant.load(app?.id);
    if (!group) return;

    this.language.start(group);
    this.applyGroup(group, app?.version);
    void this.stores.load(group);
    void this.theme.load(group);

    this.enter('check-update');
    this.liveUpdate.followChannel();
    const undisturbed = !app || (await this.checkPhone());
    void this.splash.show(group, undisturbed);
    this.enter('update-checked');
    this.enter('app-loaded');
  }

  private async meetPhone() {
    void confirmBundle();
    return appInfo();
  }

  private checkPhone() {
    void hideLaunchScreen();
    void styleSystemBars();
    return this.liveUpdate.check();
  }

  /** A phone app that is too old for this bundle is only good for being replaced. */
  private applyGroup(group: GroupApp, version?: string) {
    const system = phone();
    const outdated = system && version && isOutdated(version, publishedApp(group, system));
    this.state.dispatch(new SetGroupApp(outdated ? { ...group, onlyOrderAppSuspended: false } : group));
    if (outdated) void this.router.navigateByUrl('/bundle-update', { replaceUrl: true });
    else if (group.onlyOrderAppSuspended) {
      const { onlyOrderAppSuspendedMessageTranslations, onlyOrderAppSuspendedButtons } = group;
      void this.dialogs.open(blockStore, { onlyOrderAppSuspendedMessageTranslations, onlyOrderAppSuspendedButtons });
    }
  }

  private enter(step: StartStep) {
    this.state.dispatch(new SetAppInitLoadingStep(step));
  }

  private async orRestart(work: () => Promise<void>) {
    try {
      await work();
    } catch (error) {
      console.error(error);
      this.state.dispatch(restartNeeded('groupApp'));
    }
  }
}
