import { DOCUMENT, Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { LocalStorage } from '../../core/data/local-storage';

@Injectable({ providedIn: 'root' })
export class TranslateConfigService {
  private readonly translateService = inject(TranslateService);
  private readonly localStorage = inject(LocalStorage);
  private readonly htmlElement = inject(DOCUMENT).documentElement;

  /** Resolves once the dictionary is loaded. Rejects if loading fails, and the former language stays. */
  async setLanguage(code: string) {
    this.localStorage.write('default_language', code);
    await firstValueFrom(this.translateService.use(code));
    // Screen readers and hyphenation depend on `lang`. The current language differs from `code` if the customer has
    // chosen another one while the dictionary was loading.
    this.htmlElement.lang = this.translateService.getCurrentLang() ?? code;
  }
}
