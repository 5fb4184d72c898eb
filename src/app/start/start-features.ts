import { EnvironmentInjector, Injectable, afterNextRender, inject, runInInjectionContext } from '@angular/core';
import { Subject, firstValueFrom, switchMap, timer } from 'rxjs';
import { limitWait } from '../../customer/session/wait-limit';
import { SideMenu } from '../../frame/side-menu';
import { loadWithRetry } from '../../ui/lazy-load';
import { RequestFailures } from './request-failures';

interface StartFile {
  /** Starts the background services of a folder in `src/`, such as `customer`. */
  start(): void;
}

const startFiles: (() => Promise<StartFile>)[] = [
  () => import('../../customer/start'),
  () => import('../../ordering/start'),
  () => import('../../products/start'),
  () => import('../../checkout/start'),
  () => import('../../cart/start'),
  () => import('./start'),
];

/** Number of failed attempts after which the customer is offered a restart. This takes about half a minute. */
const maxFailures = 5;

/**
 * Loads and starts the background services of each layer after the first page or the splash screen has rendered, then
 * the side menu.
 */
@Injectable({ providedIn: 'root' })
export class FeatureStarter {
  private readonly failures = inject(RequestFailures);
  private readonly menu = inject(SideMenu);
  private readonly injector = inject(EnvironmentInjector);
  private readonly pageShown = new Subject<void>();
  private readonly allStarted = new Subject<void>();
  private hasStarted = false;
  /** Resolves when all layers have started; less urgent downloads wait for this. */
  readonly ready = firstValueFrom(this.allStarted);

  /**
   * Starts loading after the next rendering. Called whenever a page opens, because failed downloads are then repeated.
   */
  start() {
    this.pageShown.next();
    if (this.hasStarted) return;
    this.hasStarted = true;
    afterNextRender(() => setTimeout(() => this.load()), { injector: this.injector });
  }

  private load() {
    runInInjectionContext(this.injector, limitWait);
    // Preloads all files that the `start.ts` files of the layers import, so that they load at the same time.
    for (const link of document.querySelectorAll<HTMLLinkElement>('[data-preload~=services]'))
      link.rel = 'modulepreload';
    const startedLayers = startFiles.map(async loadFile => {
      const { start } = await firstValueFrom(this.retryUntilLoaded(loadFile));
      runInInjectionContext(this.injector, start);
    });
    void Promise.all(startedLayers).then(() => this.allStarted.next());
    if (!this.menu.exists()) return;
    // In a narrow window, the menu loads later, because it is hidden until the customer opens it.
    timer(this.menu.isBeside() ? 0 : 2000)
      .pipe(switchMap(() => this.retryUntilLoaded(this.menu.load)))
      .subscribe();
  }

  /** Repeats `load` until it succeeds, with growing delays and whenever a page opens. */
  private retryUntilLoaded<T>(load: () => Promise<T>) {
    let failures = 0;
    const attempt = () =>
      load().catch((error: unknown) => {
        if (++failures === maxFailures) void this.failures.offerRestart(error);
        throw error;
      });
    return loadWithRetry(attempt, this.pageShown);
  }
}
