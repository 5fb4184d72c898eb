import { Injectable, inject, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { NEVER, filter, firstValueFrom, timeout } from 'rxjs';
import { baseLanguage } from '../../core/base-language';
import { LocalStorage } from '../../core/data/local-storage';
import type { GroupApp } from '../../core/records/group';
import { SetSelectedLanguage } from '../../core/store/app';
import { injectState } from '../../core/store/state';
import { showStartFailure } from '../../start-failure';
import { injectDialogs } from '../../ui/dialogs';
import { TranslateConfigService } from '../../ui/texts/translate-config';

const fallbackLanguage = 'el';

/** Loads the texts of the display language. To change the language, dispatch `SetSelectedLanguage`. */
@Injectable({ providedIn: 'root' })
export class Language {
  /** True once texts are loaded. Until then, the app shows nothing. */
  readonly isReady = signal(false);

  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly translateConfig = inject(TranslateConfigService);
  private readonly translateService = inject(TranslateService);
  private readonly savedLanguage = inject(LocalStorage).read('default_language');

  /** Preloads the texts of the last visit's language while the group's configuration is still being fetched. */
  preloadSavedLanguage() {
    if (this.savedLanguage) this.translateService.use(this.savedLanguage).subscribe({ error: () => undefined });
  }

  /** Selects the saved language if the group offers it, otherwise the group's base language. */
  start({ languages }: GroupApp) {
    const isOffered = languages?.some(({ code }) => code === this.savedLanguage);
    this.state.dispatch(
      new SetSelectedLanguage((isOffered && this.savedLanguage) || baseLanguage(languages) || fallbackLanguage),
    );
    this.state
      .watch(state => state.groupApp.selectedLangugage)
      .pipe(filter(Boolean))
      .subscribe(code => this.loadLanguage(code));
  }

  /**
   * Loads texts for a message that has to show before the group's languages are known.
   *
   * If no texts load, `showStartFailure` shows a message of its own. The promise then never resolves, because the
   * customer can only restart the app.
   */
  async loadTexts() {
    // `getCurrentLang()` already returns a language while its texts are loading; `get()` waits for them.
    const texts = this.translateService.getCurrentLang()
      ? this.translateService.get('yes')
      : this.translateService.use(this.savedLanguage ?? fallbackLanguage);
    try {
      await firstValueFrom(texts.pipe(timeout(10_000)));
    } catch {
      showStartFailure();
      await firstValueFrom(NEVER);
    }
  }

  private async loadLanguage(code: string) {
    try {
      await this.translateConfig.setLanguage(code);
      this.isReady.set(true);
    } catch {
      const formerLanguage = this.translateService.getCurrentLang();
      // The texts of `formerLanguage` may have failed to load, too.
      if (!formerLanguage || !this.translateService.getTranslations(formerLanguage)) return showStartFailure();
      this.state.dispatch(new SetSelectedLanguage(formerLanguage));
      void this.dialogs.alertUnreachable();
    }
  }
}
