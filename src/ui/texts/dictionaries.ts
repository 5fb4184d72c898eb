import { provideTranslateLoader, provideTranslateService } from '@ngx-translate/core';
import { flattenObject, isEmptyObject } from 'es-toolkit';
import { defer } from 'rxjs';
import { fileLimits, request } from '../../core/data/request';

/** One file a language, fetched when it is first used. A key that its dictionary lacks shows as itself. */
export const provideDictionaries = () =>
  provideTranslateService({
    loader: provideTranslateLoader(() => ({ getTranslation: (code: string) => defer(() => load(code)) })),
  });

async function load(language: string) {
  const sections = await request<object>('GET', `assets/i18n/${language}.json`, fileLimits);
  // Without sections a configured text such as "points" can't be taken for one.
  const texts = flattenObject(sections ?? {});
  if (isEmptyObject(texts)) throw new Error(`No texts in "${language}"`);
  return texts;
}
