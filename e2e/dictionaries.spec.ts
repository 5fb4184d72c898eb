import { readFileSync, readdirSync } from 'node:fs';
import { expect, test } from '@playwright/test';
import { difference } from 'es-toolkit';
import { languages } from '../demo/data/words';
import { gateways, isPaidOnline } from '../src/checkout/payment/gateways';
import type { PaymentGatewayId } from '../src/core/records/payment';

type Section = { [name: string]: string | Section };

const keysOf = (section: Section, prefix = ''): string[] =>
  Object.entries(section).flatMap(([name, value]) =>
    typeof value === 'string' ? [prefix + name] : keysOf(value, `${prefix}${name}.`),
  );
const folder = 'public/assets/i18n';
const dictionary = (file: string): Section => JSON.parse(readFileSync(`${folder}/${file}`, 'utf8'));

const english = dictionary('en.json');
const keys = new Set(keysOf(english));

test('the dictionaries of all languages have the same keys', () => {
  expect(readdirSync(folder).sort()).toEqual(languages.map(language => `${language}.json`).sort());
  for (const file of readdirSync(folder)) expect(keysOf(dictionary(file)).sort(), file).toEqual([...keys].sort());
});

test('the dictionaries have a text for each translation key in the code', () => {
  const sections = Object.keys(english).filter(name => typeof english[name] !== 'string');
  const keysAndSections = new Set(
    [...keys].flatMap(key => key.split('.').map((_, i, names) => names.slice(0, i + 1).join('.'))),
  );
  // Matches quoted keys and sections, and quoted texts before the `translate` pipe.
  const quoted = new RegExp(`['"\`]((?:${sections.join('|')})\\.[^'"\`$\\s(]+)['"\`]|'([^']+)' \\| translate`, 'g');

  // Joins each template with its class, because a key may be split: the section in the class, the rest in the template.
  const components = new Map<string, string>();
  for (const file of readdirSync('src', { recursive: true, encoding: 'utf8' })) {
    if (!/\.(ts|html)$/.test(file) || file.endsWith('.spec.ts')) continue;
    const name = file.replace(/\.\w+$/, '');
    components.set(name, (components.get(name) ?? '') + readFileSync(`src/${file}`, 'utf8'));
  }
  const missing = [...components].flatMap(([component, code]) => {
    const matches = [...code.matchAll(quoted)];
    const quotedPaths = matches.flatMap(([, path]) => path ?? []);
    const unknownTexts = matches.flatMap(([, , text]) => text ?? []).filter(text => !keys.has(text));
    return [
      ...quotedPaths.filter(path => !keysAndSections.has(path.replace(/\.$/, ''))),
      ...unknownTexts.filter(text => !quotedPaths.some(path => keys.has(path + text))),
    ].map(key => `${component}: ${key}`);
  });
  expect(missing).toEqual([]);
});

test('the dictionaries have texts for each payment method', () => {
  const sections = ['cart.cart-components.payment-methods.', 'popups.select-payment-method.'];
  const ids = Object.keys(gateways) as PaymentGatewayId[];
  const requiredKeys = ids.flatMap(id => sections.map(section => section + id));
  // Bookings have their own texts for payment at the store.
  requiredKeys.push(...ids.filter(id => !isPaidOnline(id)).map(id => `reservation-app.${id}`));
  expect(difference(requiredKeys, [...keys])).toEqual([]);
});

test('the dictionaries have a text for each error code of the server', () => {
  const appCode = readSources('src');
  const demoCodes = [...readSources('demo').matchAll(/comment_id: '([^']+)'/g)].map(([, id]) => id);
  const otherCodes = [
    'invalid_params',
    'code_expired',
    'storeOffline',
    'coupon_does_not_exist',
    'active_coupon_exists',
    'slot_taken',
    'slot_not_available',
    'preorder_day_not_valid',
    'must-connect-to-network',
    'the-selected-payment-method-is-must-connect-to-network',
    'the-selected-payment-method-is-only-for-delivery',
  ];
  expect(demoCodes.length).toBeGreaterThan(10);
  // Error codes that need no text, because the app repeats the request instead of showing an error.
  const hiddenCodes = ['piraeus_3ds_url_not_found_yet'];
  // Reviews have their own error texts.
  const sections = ['errorMessages.', 'orders.order-rating-modal.', ''];
  const codesWithoutText = difference([...demoCodes, ...otherCodes], hiddenCodes).filter(
    id => !sections.some(section => keys.has(section + id)) && !appCode.includes(`'${id}'`),
  );
  expect(codesWithoutText).toEqual([]);
});

const readSources = (folder: string) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter(file => file.endsWith('.ts') && !file.endsWith('.spec.ts'))
    .map(file => readFileSync(`${folder}/${file}`, 'utf8'))
    .join();
