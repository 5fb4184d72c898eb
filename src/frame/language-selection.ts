import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import type { AppLanguage } from '../core/records/texts';
import { settings } from '../core/settings';
import { SetSelectedLanguage } from '../core/store/app';
import { injectState } from '../core/store/state';

/**
 * Name of each language, written in that language. `Intl.DisplayNames` has these names, too, but needs a tenth of a
 * second to load.
 */
const languageNames: Record<AppLanguage, string> = { el: 'Ελληνικά', en: 'English', de: 'Deutsch' };

/** Buttons with a flag for each of the group's languages. */
@Component({
  selector: 'app-language-selection',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @for (code of languageCodes(); track code) {
      <button
        type="button"
        class="icon-button"
        [lang]="code"
        [attr.aria-label]="nameOf(code)"
        [attr.aria-pressed]="code === language()"
        (click)="choose(code)"
      >
        <img width="30" height="30" alt="" [src]="dataUrl + '/flag-' + code + '.png'" />
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
    }

    img {
      border-radius: var(--round);
      object-fit: cover;
    }

    [aria-pressed='true'] img {
      box-shadow:
        0 0 0 2px var(--surface),
        0 0 0 4px var(--accent);
    }
  `,
})
export class LanguageSelectionComponent {
  private readonly state = injectState();
  protected readonly language = this.state.language;
  protected readonly dataUrl = settings().staticDataBaseUrl;
  protected readonly languageCodes = computed(() => {
    const languages = this.state.group()?.languages ?? [];
    return languages.length > 1 ? languages.filter(({ status }) => status).map(({ code }) => code) : [];
  });

  protected nameOf(code: string) {
    return languageNames[code as AppLanguage] ?? code;
  }

  protected choose(code: string) {
    this.state.dispatch(new SetSelectedLanguage(code));
  }
}
