import { readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { memoize } from 'es-toolkit';
import { languages } from './data/words';

type Section = { [name: string]: string | Section };

const loadDictionary = memoize((language: string): Section => {
  const path = resolve(import.meta.dirname, `../public/assets/i18n/${language}.json`);
  return JSON.parse(readFileSync(path, 'utf8'));
});

/** Returns a function that translates keys with the app's dictionary, in Greek if the language is unknown. */
export function createTranslate(language: string) {
  const texts = loadDictionary(languages.find(code => code === language) ?? 'el');
  return (key: string): string => {
    const text = key.split('.').reduce<Section | string | undefined>((section, name) => {
      return typeof section === 'object' ? section[name] : undefined;
    }, texts);
    return typeof text === 'string' ? text : key;
  };
}
