import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { provideDictionaries } from './dictionaries';
import { MarkupPipe } from './markup';
import { searchable } from './searchable';
import { storeName } from './store-name';
import { textFor } from './text-for';
import { TranslateConfigService } from './translate-config';
import { withoutMarkup } from './without-markup';

it.each([
  [{ en: 'Pies', el: 'Πίτες' }, ['en', 'el'], 'Pies'],
  [{ en: '', el: 'Πίτες' }, ['en', 'el'], 'Πίτες'],
  [{ en: 'Pies' }, ['de', 'el', 'en'], 'Pies'],
  [{ en: 'Pies' }, [null, undefined], ''],
  [undefined, ['en'], ''],
])(
  'returns the text in the first language that has one: texts %j, languages %j, result %j',
  (texts, languages, text) => {
    expect(textFor(texts, ...languages)).toBe(text);
  },
);

it.each([
  ['5 > 4', '5 > 4'],
  ['<p>Fish<br/>&amp; <b>chips</b></p>', 'Fish & chips'],
  ['Free<img src=x onerror="alert(1)"><script>alert(1)</' + 'script>', 'Freealert(1)'],
])('converts %j to the plain text %j', (text, plainText) => {
  expect(withoutMarkup(text)).toBe(plainText);
});

it.each([
  ['5 > 4 &amp; more', '5 > 4 &amp; more'],
  ['<p class="starting">Fish</p>', '<p>Fish</p>'],
  [
    '<a class="starting" target="_top" href="https://pies.example">Pies</a>',
    '<a target="_blank" href="https://pies.example" rel="noopener">Pies</a>',
  ],
  ['<a href="#/points">Points</a>', '<a href="#/points">Points</a>'],
  ['<a href="tel:2104">Call</a>', '<a href="tel:2104">Call</a>'],
])("removes classes from a store's HTML and lets its links open a new window: %j becomes %j", (text, cleaned) => {
  expect(new MarkupPipe().transform(text)).toBe(cleaned);
});

it('returns the special name of a store for lists or buttons if it has one, or else its usual name', () => {
  const store = {
    store_name: 'Harbour 1',
    store_name_langs: { el: 'Λιμάνι', en: 'Harbour' },
    store_name_quenvo: { en: 'Harbour Pies' },
    store_name_panel: 'HARB',
    store_name_catalog_change_langs: { el: 'Στο λιμάνι' },
  };
  const names = (language: string | null) =>
    (['usual', 'plain', 'chooser', 'button'] as const).map(variant => storeName(store, language, variant));
  expect(names('en')).toEqual(['Harbour Pies', 'Harbour', 'Harbour Pies', 'Στο λιμάνι']);
  expect(names('de')).toEqual(['Λιμάνι', 'Λιμάνι', 'HARB', 'Στο λιμάνι']);
  expect(storeName({ store_name: 'Harbour 1', store_name_langs: { en: 'Harbour' } }, 'de')).toBe('Harbour 1');
});

describe('display language', () => {
  let translateConfig: TranslateConfigService;
  let translateService: TranslateService;

  beforeEach(() => {
    const files: Record<string, object> = { de: { yes: 'Ja', points: { none: '' } }, el: {} };
    vi.stubGlobal('fetch', async (url: string) => {
      const file = files[/i18n\/(\w+)/.exec(url)![1]];
      return file ? Response.json(file) : new Response('', { status: 404 });
    });
    TestBed.configureTestingModule({ providers: [provideDictionaries()] });
    translateConfig = TestBed.inject(TranslateConfigService);
    translateService = TestBed.inject(TranslateService);
  });

  it('saves the chosen language in localStorage for the next start of the app', async () => {
    await translateConfig.setLanguage('de');
    expect(localStorage.getItem('default_language')).toBe('"de"');
  });

  it('shows a key without a translation as it is', async () => {
    await translateConfig.setLanguage('de');
    // A text written by a store may equal the name of a section, such as "points".
    const keys = ['yes', 'points.none', 'no', 'points', 'Closed for the holidays.'];
    expect(keys.map(key => translateService.instant(key))).toEqual([
      'Ja',
      '',
      'no',
      'points',
      'Closed for the holidays.',
    ]);
  });

  it.each([
    ['fails to load', 'en'],
    ['has no texts', 'el'],
  ])('keeps the current language if the dictionary of the chosen language %s', async (_, next) => {
    await translateConfig.setLanguage('de');
    await expect(translateConfig.setLanguage(next)).rejects.toThrow();
    expect(translateService.instant('yes')).toBe('Ja');
  });
});

it.each([
  ['καφε', 'Καφέ'],
  ['STRASSE', 'Straße'],
])('ignores case and accents in a search: %s finds %s', (typed, text) =>
  expect(searchable(text)).toBe(searchable(typed)),
);
