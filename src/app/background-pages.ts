import { Injectable } from '@angular/core';
import { PreloadingStrategy, Route } from '@angular/router';
import { EMPTY, Observable, catchError, switchMap, timer } from 'rxjs';

/** Fetches every page ahead of its first visit, once the first one has got what it needs itself. */
@Injectable({ providedIn: 'root' })
export class BackgroundPages implements PreloadingStrategy {
  preload(_: Route, load: () => Observable<unknown>) {
    return timer(2000).pipe(
      switchMap(load),
      // It is asked for again when somebody wants to see it.
      catchError(() => EMPTY),
    );
  }
}
