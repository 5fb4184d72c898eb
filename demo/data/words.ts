import type { AppLanguage } from '../../src/core/records/texts';

/** One text in each language, at the place that `places` gives it. */
export type Words = readonly [el: string, en: string, de: string, ...others: string[]];

const places: Record<AppLanguage, number> = { el: 0, en: 1, de: 2 };
export const languages = Object.keys(places) as readonly AppLanguage[];

/** An unknown language reads Greek, as in the app; one that a text lacks reads English. */
export const say = (words: Words, language: string): string =>
  words[places[language as AppLanguage] ?? places.el] ?? words[places.en];

export const texts = (...words: Words) =>
  Object.fromEntries(languages.map(language => [language, say(words, language)])) as Record<AppLanguage, string>;
