import { baseLanguage } from '../../core/base-language';
import type { GroupApp } from '../../core/records/group';
import type { TextsByLanguage } from '../../core/records/texts';
import { injectState } from '../../core/store/state';
import { textFor } from './text-for';

/** Returns the configured text in `language`, else in the group's main language, else in English. */
export const textOfGroup = (
  texts: TextsByLanguage | null | undefined,
  group: Partial<GroupApp> | null | undefined,
  language: string,
): string => textFor(texts, language, baseLanguage(group?.languages), 'en');

/** Returns a function that calls `textOfGroup` with the current group and the customer's language. */
export function injectGroupText() {
  const { group, language } = injectState();
  return (texts?: TextsByLanguage | null) => textOfGroup(texts, group(), language());
}
