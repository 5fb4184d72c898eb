import { DOCUMENT, DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { auditTime, filter, fromEvent } from 'rxjs';
import type { ImageRatio } from '../../core/records/group';
import {
  SetActiveRoute,
  SetCalculateWindowDimensionsTimestamp,
  SetImageSettings,
  SetSideMenuIsOpen,
  SetWindowDimensions,
} from '../../core/store/app';
import { injectState } from '../../core/store/state';
import { menuKey } from '../../frame/menu-key';

/** Returns the picture format for a window of this width-to-height ratio. */
export const imageRatio = (ratio: number): ImageRatio => (ratio <= 0.68 ? '9x16' : ratio <= 1.25 ? '1x1' : '16x9');

/** Keeps the window's size and the active page in the state. */
@Injectable({ providedIn: 'root' })
export class AppWindow {
  private readonly state = injectState();
  private readonly root = inject(DOCUMENT).documentElement;
  private readonly routerEvents = inject(Router).events;
  private readonly destroyRef = inject(DestroyRef);

  startListening() {
    this.measure();
    this.state.each(SetCalculateWindowDimensionsTimestamp).subscribe(() => this.measure());
    fromEvent(window, 'resize')
      .pipe(auditTime(400), takeUntilDestroyed(this.destroyRef))
      .subscribe(() => this.measure(true));
    this.routerEvents
      .pipe(
        filter(event => event instanceof NavigationEnd),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe(({ urlAfterRedirects }) => {
        const key = menuKey(urlAfterRedirects);
        if (key) this.state.dispatch(new SetActiveRoute(key));
      });
  }

  private measure(isResize = false) {
    const { innerWidth, innerHeight } = window;
    // The catalog sets this variable depending on its layout.
    const minMenuWidth = Number(getComputedStyle(this.root).getPropertyValue('--menuMinWidthToShow')) || 1500;
    const screenRatio = innerWidth / innerHeight;
    this.state.dispatch(
      new SetSideMenuIsOpen(isResize ? innerWidth > minMenuWidth : innerWidth >= minMenuWidth),
      new SetImageSettings({ innerWidth, innerHeight, screenRatio, imageRatio: imageRatio(screenRatio) }),
      new SetWindowDimensions({ width: innerWidth, height: innerHeight }),
    );
  }
}
