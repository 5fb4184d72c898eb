import { provideTranslateLoader, provideTranslateService } from '@ngx-translate/core';
import { flattenObject, isEmptyObject } from 'es-toolkit';
import { defer } from 'rxjs';
import { fileOptions, request } from '../../core/data/request';

/**
 * Provides the translations, one file per language, loaded on first use. A key without a translation is shown as it is.
 */
export const provideDictionaries = () =>
  provideTranslateService({
    loader: provideTranslateLoader(() => ({ getTranslation: (code: string) => defer(() => load(code)) })),
  });

async function load(language: string) {
  const sections = await request<object>('GET', `assets/i18n/${language}.json`, fileOptions);
  // Flattened, because the app also translates texts that stores have written. If such a text equals the name of a
  // section, such as "points", the whole section would be returned otherwise.
  const texts = flattenObject(sections ?? {});
  if (isEmptyObject(texts)) throw new Error(`No texts in "${language}"`);
  return texts;
}
