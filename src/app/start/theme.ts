import { DOCUMENT, Injectable, inject, signal } from '@angular/core';
import { isPlainObject } from 'es-toolkit';
import { skip } from 'rxjs';
import { DataStorageService } from '../../core/data/data-storage';
import { LocalStorage } from '../../core/data/local-storage';
import { RequestError } from '../../core/data/request';
import type { GroupApp } from '../../core/records/group';
import { SetSelectedTheme } from '../../core/store/app';
import { injectState } from '../../core/store/state';
import { restartNeeded } from './request-failures';
import { ThemeFile, themeVariables } from './theme-variables';

/** Worn by groups without a theme of their own. */
const fallbackTheme = 'sorvel';

/**
 * The group's colours, and whether the customer sees them light or dark. A component that switches dispatches
 * `SetSelectedTheme`; the rest happens here.
 */
@Injectable({ providedIn: 'root' })
export class Theme {
  /** The colours are on; without them nothing is shown. */
  readonly applied = signal(false);

  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly localStorage = inject(LocalStorage);
  private readonly document = inject(DOCUMENT);

  load({ group, design_settings }: GroupApp) {
    return this.fetch(group, Boolean(design_settings?.disable_app_darkmode));
  }

  /** A locked theme is light or dark by itself, whatever the device has saved. */
  private async fetch(name: string, isLocked: boolean): Promise<void> {
    try {
      const theme = await this.data.fetchTheme(name);
      if (!isPlainObject(theme) || !Object.keys(theme).length) throw new Error(`The theme "${name}" is empty`);
      this.apply(theme, name, isLocked);
    } catch (error) {
      // Without that one, too, the app keeps its own look.
      if (isMissing(error))
        return name === fallbackTheme ? this.apply({}, name, false) : this.fetch(fallbackTheme, false);
      console.error(error);
      this.state.dispatch(restartNeeded('groupApp'));
    }
  }

  private apply(theme: ThemeFile, name: string, isLocked: boolean) {
    const root = this.document.documentElement;
    themeVariables(theme).forEach(([variable, value]) => root.style.setProperty(variable, value));
    root.classList.toggle('theme-modal-border', Boolean(theme['ion-modal-border']));
    root.classList.toggle('theme-alert-border', Boolean(theme['ion-alert-border']));
    root.classList.toggle('theme-points-card-border', Boolean(theme['points-card-border']));

    if (isLocked) {
      const dark = theme['darkThemeMode'] === true;
      if (dark) this.localStorage.write('darkTheme', true);
      this.state.dispatch(new SetSelectedTheme(dark ? 'dark' : 'light'));
    } else {
      this.followCustomerChoice(name === 'quillon' ? 'quillon-dark' : 'dark');
    }
    this.applied.set(true);
  }

  private followCustomerChoice(darkClass: string) {
    const setDarkClass = (dark: boolean) => this.document.body.classList.toggle(darkClass, dark);
    const saved = this.localStorage.read('darkTheme') ?? false;
    setDarkClass(saved);
    this.state.dispatch(new SetSelectedTheme(saved ? 'dark' : 'light'));
    this.state
      .watch(state => state.groupApp.selectedTheme === 'dark')
      .pipe(skip(1))
      .subscribe(dark => {
        setDarkClass(dark);
        this.localStorage.write('darkTheme', dark);
      });
  }
}

/** The data host's answer for a file that it does not have. */
const isMissing = (error: unknown) => error instanceof RequestError && error.status === 404;
