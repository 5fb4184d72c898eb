/** Texts by language code, such as "el" or "en". */
export type TextsByLanguage = Partial<Record<string, string>>;

/** In which the app itself speaks: each has a dictionary, and a few words that stand in the code. */
export type AppLanguage = 'el' | 'en' | 'de';
