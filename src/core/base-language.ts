import type { GroupLanguage } from './records/group';

/**
 * Returns the code of the language whose texts replace missing translations; `undefined` if the group has no such
 * language.
 */
export const baseLanguage = (languages?: GroupLanguage[] | null) => languages?.find(language => language.qv_base)?.code;
