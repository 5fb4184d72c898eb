import { DOCUMENT, Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { LocalStorage } from '../../core/data/local-storage';

@Injectable({ providedIn: 'root' })
export class TranslateConfigService {
  private readonly translate = inject(TranslateService);
  private readonly localStorage = inject(LocalStorage);
  private readonly htmlElement = inject(DOCUMENT).documentElement;

  /** Done once the dictionary is there; without it the former language stays. */
  async setLanguage(code: string) {
    this.localStorage.write('default_language', code);
    await firstValueFrom(this.translate.use(code));
    // Screen readers and hyphenation go by it. Meanwhile another one may have been chosen.
    this.htmlElement.lang = this.translate.getCurrentLang() ?? code;
  }
}
