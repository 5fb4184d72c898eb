import { Injectable, inject } from '@angular/core';
import { PreloadingStrategy, Route } from '@angular/router';
import { delay } from 'es-toolkit';
import { Observable, from, lastValueFrom } from 'rxjs';
import { FeatureStarter } from './start/start-features';

/**
 * Preloads all other pages after the first one has started, in the order of the routes. At most three load at a time:
 * on a slow connection, more would delay the page that the customer opens.
 */
@Injectable({ providedIn: 'root' })
export class BackgroundPages implements PreloadingStrategy {
  private readonly appStarted: Promise<unknown> = Promise.all([inject(FeatureStarter).ready, delay(2000)]);
  private readonly queues = [this.appStarted, this.appStarted, this.appStarted];
  private pageCount = 0;

  preload(_: Route, load: () => Observable<unknown>) {
    const index = this.pageCount++ % this.queues.length;
    // A page that fails to load is requested again when the customer opens it.
    this.queues[index] = this.queues[index].then(() => lastValueFrom(load())).catch(() => undefined);
    return from(this.queues[index]);
  }
}
