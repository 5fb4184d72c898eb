import type { TextsByLanguage } from '../../core/records/texts';

/** A configured text in the first of these languages that has one, empty where none has. */
export const textFor = (
  texts: TextsByLanguage | null | undefined,
  ...languages: (string | null | undefined)[]
): string => languages.map(language => language && texts?.[language]).find(Boolean) || '';
