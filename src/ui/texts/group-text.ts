import { baseLanguage } from '../../core/base-language';
import type { TextsByLanguage } from '../../core/records/texts';
import { injectState } from '../../core/store/state';
import { textFor } from './text-for';

/**
 * Returns a function that picks the configured text in the customer's language, else in the group's, else in English.
 */
export function injectGroupText() {
  const { group, language } = injectState();
  return (texts?: TextsByLanguage | null) => textFor(texts, language(), baseLanguage(group()?.languages), 'en');
}
