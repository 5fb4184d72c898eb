import type { AppLanguage } from '../../src/core/records/texts';

/** Text in each language of the app, in the order of `languageIndexes`. */
export type Translations = readonly [el: string, en: string, de: string, ...others: string[]];

const languageIndexes: Record<AppLanguage, number> = { el: 0, en: 1, de: 2 };
export const languages = Object.keys(languageIndexes) as readonly AppLanguage[];

/**
 * Returns the text in the given language. Falls back to Greek if the app doesn't support the language, and to English
 * if the translation is missing.
 */
export const translate = (translations: Translations, language: string): string =>
  translations[languageIndexes[language as AppLanguage] ?? languageIndexes.el] ?? translations[languageIndexes.en];

export const texts = (...translations: Translations) =>
  Object.fromEntries(languages.map(language => [language, translate(translations, language)])) as Record<
    AppLanguage,
    string
  >;
