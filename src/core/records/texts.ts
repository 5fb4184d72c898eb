/** Texts by language code, such as "el" or "en". */
export type TextsByLanguage = Partial<Record<string, string>>;

/** Display languages of the app. Each has a dictionary in `public/assets/i18n/`, and a few texts in the code. */
export type AppLanguage = 'el' | 'en' | 'de';
