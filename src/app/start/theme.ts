import { DOCUMENT, Injectable, inject, signal } from '@angular/core';
import { isPlainObject } from 'es-toolkit';
import { skip } from 'rxjs';
import { DataStorageService } from '../../core/data/data-storage';
import { LocalStorage } from '../../core/data/local-storage';
import { RequestError } from '../../core/data/request';
import type { GroupApp } from '../../core/records/group';
import { SetSelectedTheme } from '../../core/store/app';
import { injectState } from '../../core/store/state';
import { readableShares } from './readable-texts';
import { requireRestart } from './request-failures';
import { ThemeFile, themeVariables } from './theme-variables';

/** Theme of groups that have no theme file. */
const fallbackTheme = 'sorvel';

/** Loads the group's theme and applies light or dark mode. To switch between them, dispatch `SetSelectedTheme`. */
@Injectable({ providedIn: 'root' })
export class Theme {
  /** True once the theme is applied. Until then, the app shows nothing. */
  readonly isApplied = signal(false);

  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly localStorage = inject(LocalStorage);
  private readonly document = inject(DOCUMENT);

  load({ group, design_settings }: GroupApp) {
    return this.fetchTheme(group, Boolean(design_settings?.disable_app_darkmode));
  }

  /**
   * Fetches and applies a theme. If `hasFixedMode`, the theme decides between light and dark mode, and the customer's
   * choice is ignored.
   */
  private async fetchTheme(name: string, hasFixedMode: boolean): Promise<void> {
    try {
      const theme = await this.data.fetchTheme(name);
      if (!isPlainObject(theme) || !Object.keys(theme).length) throw new Error(`The theme "${name}" is empty`);
      this.apply(theme, name, hasFixedMode);
    } catch (error) {
      // If the fallback theme is missing, too, the app keeps its default colours.
      if (isMissing(error))
        return name === fallbackTheme ? this.apply({}, name, false) : this.fetchTheme(fallbackTheme, false);
      console.error(error);
      this.state.dispatch(requireRestart('groupApp'));
    }
  }

  private apply(theme: ThemeFile, name: string, hasFixedMode: boolean) {
    const root = this.document.documentElement;
    for (const [variable, value] of [...themeVariables(theme), ...readableShares(theme)])
      root.style.setProperty(variable, value);
    root.classList.toggle('theme-modal-border', Boolean(theme['ion-modal-border']));
    root.classList.toggle('theme-alert-border', Boolean(theme['ion-alert-border']));
    root.classList.toggle('theme-points-card-border', Boolean(theme['points-card-border']));
    const isDark = theme['darkThemeMode'] === true;
    root.classList.toggle('theme-dark', isDark);

    if (hasFixedMode) {
      // Keeps the app dark if the group later lets customers choose.
      if (isDark) this.localStorage.write('darkTheme', true);
      this.state.dispatch(new SetSelectedTheme(isDark ? 'dark' : 'light'));
    } else {
      this.followCustomerChoice(name === 'quillon' ? 'quillon-dark' : 'dark');
    }
    this.isApplied.set(true);
  }

  private followCustomerChoice(darkClass: string) {
    const setDarkClass = (dark: boolean) => this.document.body.classList.toggle(darkClass, dark);
    const isDark = this.localStorage.read('darkTheme') ?? false;
    setDarkClass(isDark);
    this.state.dispatch(new SetSelectedTheme(isDark ? 'dark' : 'light'));
    this.state
      .watch(state => state.groupApp.selectedTheme === 'dark')
      .pipe(skip(1))
      .subscribe(dark => {
        setDarkClass(dark);
        this.localStorage.write('darkTheme', dark);
      });
  }
}

/** Returns true if the theme file doesn't exist. */
const isMissing = (error: unknown) => error instanceof RequestError && error.status === 404;
