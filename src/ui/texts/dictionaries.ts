import { TranslationObject, provideTranslateLoader, provideTranslateService } from '@ngx-translate/core';
import { from } from 'rxjs';
import { request } from '../../core/data/request';

/** One file a language, fetched when it is first used. A key that its dictionary lacks shows as itself. */
export const provideDictionaries = () =>
  provideTranslateService({
    loader: provideTranslateLoader(() => ({
      getTranslation: (language: string) =>
        from(request<TranslationObject>('GET', `assets/i18n/${language}.json`, { seconds: 10, retries: 2 })),
    })),
  });
