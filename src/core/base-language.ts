import type { GroupLanguage } from './records/group';

/** The language whose texts stand in for missing ones. What holds for a group that marks none is told by each use. */
export const baseLanguage = (languages?: GroupLanguage[] | null) => languages?.find(language => language.qv_base)?.code;
