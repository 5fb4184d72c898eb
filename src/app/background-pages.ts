import { Injectable, inject } from '@angular/core';
import { PreloadingStrategy, Route } from '@angular/router';
import { delay } from 'es-toolkit';
import { Observable, from, lastValueFrom } from 'rxjs';
import { FeatureStarter } from './start/start-features';

/**
 * Fetches every page ahead of its first visit, once the first one has got what it needs itself. Few come at a time, in the
 * order of the routes: on a weak line they would hold up what the customer asks for.
 */
@Injectable({ providedIn: 'root' })
export class BackgroundPages implements PreloadingStrategy {
  private readonly begin: Promise<unknown> = Promise.all([inject(FeatureStarter).ready, delay(2000)]);
  private readonly queues = [this.begin, this.begin, this.begin];
  private count = 0;

  preload(_: Route, load: () => Observable<unknown>) {
    const index = this.count++ % this.queues.length;
    // One that fails is asked for again when the customer wants to see it.
    this.queues[index] = this.queues[index].then(() => lastValueFrom(load())).catch(() => undefined);
    return from(this.queues[index]);
  }
}
