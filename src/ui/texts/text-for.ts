import type { TextsByLanguage } from '../../core/records/texts';

/** Returns the text in the first of these languages that has one, else an empty text. */
export const textFor = (
  texts: TextsByLanguage | null | undefined,
  ...languages: (string | null | undefined)[]
): string => languages.map(language => language && texts?.[language]).find(Boolean) || '';
