import { EnvironmentInjector, Injectable, afterNextRender, inject, runInInjectionContext } from '@angular/core';
import { Subject, firstValueFrom, switchMap, timer } from 'rxjs';
import { limitWait } from '../../customer/session/wait-limit';
import { SideMenu } from '../../frame/side-menu';
import { loadWithRetry } from '../../ui/lazy-load';
import { RequestFailures } from './request-failures';

interface StartFile {
  /** Starts what runs without a screen. */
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

/** After so many attempts, about half a minute, the customer hears that something is missing. */
const maxFailures = 5;

/** What the first page does without. Each room starts as soon as its own file is there. */
@Injectable({ providedIn: 'root' })
export class FeatureStarter {
  private readonly failures = inject(RequestFailures);
  private readonly menu = inject(SideMenu);
  private readonly injector = inject(EnvironmentInjector);
  private readonly pageShown = new Subject<void>();
  private readonly allStarted = new Subject<void>();
  private started = false;
  /** What can wait leaves the line to them. */
  readonly ready = firstValueFrom(this.allStarted);

  /** Called with each page that shows. The first one is drawn before anything loads behind it. */
  start() {
    this.pageShown.next();
    if (this.started) return;
    this.started = true;
    afterNextRender(() => setTimeout(() => this.load()), { injector: this.injector });
  }

  private load() {
    runInInjectionContext(this.injector, limitWait);
    // What they import would otherwise be asked for only once they are there.
    for (const link of document.querySelectorAll<HTMLLinkElement>('[data-ahead~=rooms]')) link.rel = 'modulepreload';
    const starts = startFiles.map(async loadFile => {
      const { start } = await firstValueFrom(this.untilLoaded(loadFile));
      runInInjectionContext(this.injector, start);
    });
    void Promise.all(starts).then(() => this.allStarted.next());
    if (!this.menu.exists()) return;
    // A narrow window needs it with the first tap on its button.
    timer(this.menu.beside() ? 0 : 2000)
      .pipe(switchMap(() => this.untilLoaded(this.menu.load)))
      .subscribe();
  }

  /** What has not come is asked for again, in growing steps and with each page. */
  private untilLoaded<T>(load: () => Promise<T>) {
    let failures = 0;
    const attempt = () =>
      load().catch((error: unknown) => {
        if (++failures === maxFailures) void this.failures.offerRestart();
        throw error;
      });
    return loadWithRetry(attempt, this.pageShown);
  }
}
