/** Texts by language code, such as "el" or "en". */
export type TextsByLanguage = Partial<Record<string, string>>;
