import { readFileSync, readdirSync } from 'node:fs';
import { expect, test } from '@playwright/test';

type Section = { [name: string]: string | Section };

const texts = (section: Section, path = ''): string[] =>
  Object.entries(section).flatMap(([name, value]) =>
    typeof value === 'string' ? [path + name] : texts(value, `${path}${name}.`),
  );
const dictionary = (language: string): Section =>
  JSON.parse(readFileSync(`public/assets/i18n/${language}.json`, 'utf8'));

const english = dictionary('en');
const keys = new Set(texts(english));

test('the three dictionaries share one key tree', () => {
  for (const language of ['el', 'de']) expect(texts(dictionary(language)).sort()).toEqual([...keys].sort());
});

test('the dictionaries hold every key that the code quotes', () => {
  const sections = Object.keys(english).filter(name => typeof english[name] !== 'string');
  // A key of a section, or anything handed to the translate pipe; a key that ends with a dot gets its rest at run time.
  const quoted = new RegExp(
    `['"\`]((?:${sections.join('|')})\\.[^'"\`$\\s]*[^'"\`$\\s.])['"\`]|'([^']+)' \\| translate`,
    'g',
  );
  const missing = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter(file => /\.(ts|html)$/.test(file) && !file.endsWith('.spec.ts'))
    .flatMap(file =>
      [...readFileSync(`src/${file}`, 'utf8').matchAll(quoted)].map(([, key, piped]) => ({ file, key: key ?? piped })),
    )
    .filter(({ key }) => !keys.has(key));
  expect(missing).toEqual([]);
});
