import type { AppLanguage } from '../../src/core/records/texts';

/** One text in each language, in the order of `languages`. */
export type Words = readonly [el: string, en: string, de: string];

/** An unknown language reads Greek, as in the app. */
export const say = (words: Words, language: string): string =>
  words[Math.max(0, languages.indexOf(language as AppLanguage))];

export const texts = (...words: Words): Record<AppLanguage, string> => ({ el: words[0], en: words[1], de: words[2] });

export const languages = Object.keys(texts('', '', '')) as readonly AppLanguage[];
