/** Builds the app so that a browser gets every page in few files, and those of the first one from the start. */
import { execSync } from 'node:child_process';
import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import { rolldown } from 'rolldown';

/** With what visits begin, and what is wanted soon after. What the same ones of these need is one file. */
const parts = {
  main: ['main.ts'],
  start: ['app/bootstrap.ts'],
  // Wakes up behind the first page.
  rooms: ['realtime', 'ordering', 'products', 'checkout', 'cart', 'app/start'].map(room => `${room}/start.ts`),
  catalog: ['catalog/catalog.ts', 'ui/controls-start.ts'],
  side: ['cart/side-cart.ts'],
  cart: ['cart/cart.ts', 'ui/controls-start.ts'],
  points: ['loyalty/points/points.ts', 'ui/controls-start.ts'],
  details: ['product-details/product-details.ts', 'ui/controls-start.ts'],
};
/** Links lead to these, so the browser asks for their files along with the start. */
const linked = ['catalog', 'cart', 'points'];
/** What so many pages and popups need is needed by every visit. */
const many = 15;

execSync('ng build --stats-json', { stdio: 'inherit' });
/** The build's own files: one for each set of pages and popups that share something, which makes hundreds. */
const { outputs } = JSON.parse(readFileSync('dist/stats.json', 'utf8'));
const pieces = Object.keys(outputs).filter(name => name.endsWith('.js'));
const entries = new Map(pieces.filter(name => outputs[name].entryPoint).map(name => [outputs[name].entryPoint, name]));

/** A piece and all that it can't do without. */
function withImports(piece, found = new Set()) {
  if (found.has(piece)) return found;
  found.add(piece);
  for (const { path, kind } of outputs[piece].imports) if (kind === 'import-statement') withImports(path, found);
  return found;
}

const needs = Object.entries(parts).map(([part, sources]) => {
  const wanted = sources.map(source => entries.get(`src/${source}`));
  if (wanted.includes(undefined)) throw new Error(`tools/build.mjs names something for "${part}" that is gone`);
  return { part, all: new Set(wanted.flatMap(piece => [...withImports(piece)])) };
});
const users = [...entries.values()].map(piece => withImports(piece));

const partsWith = piece => needs.filter(({ all }) => all.has(piece)).map(({ part }) => part);
const usersOf = piece => users.filter(all => all.has(piece)).length;
const comesFrom = (piece, folder) => Object.keys(outputs[piece].inputs).some(path => path.includes(folder));
const isOurs = piece => comesFrom(piece, 'src/') && !comesFrom(piece, 'node_modules/');

/** It is there with every visit, or is a small thing that several popups share. */
const isAtHand = piece => {
  const [part] = partsWith(piece);
  return (
    part === 'main' || part === 'start' || usersOf(piece) >= many || (!part && isOurs(piece) && usersOf(piece) > 1)
  );
};

/**
 * Into which file a piece goes; one without stays by itself. What a piece needs has at least as many users, so the files
 * never import each other in circles. Libraries stand apart: browsers keep them when the app changes.
 */
function fileOf(piece) {
  const [part, ...others] = partsWith(piece);
  const library = !comesFrom(piece, 'src/');
  if (part === 'main') return library ? 'helpers' : 'main';
  if (part === 'start' && comesFrom(piece, '@angular/core/fesm2022/core.mjs')) return 'angular';
  if (part === 'start') return library ? 'libraries' : 'start';
  if (usersOf(piece) >= many) return library ? 'controls' : 'common';
  if (part) return [part, ...others].join('-');
  return [...withImports(piece)].every(isAtHand) ? 'shared' : null;
}

const main = entries.get('src/main.ts');
const bundle = await rolldown({ input: { main: `dist/app/${main}` }, preserveEntrySignatures: 'allow-extension' });
const group = { name: id => fileOf(id.replace(/.*\//, '')), debugName: 'parts', includeDependenciesRecursively: false };
const { output } = await bundle.generate({
  minify: true,
  entryFileNames: '[name]-[hash].js',
  chunkFileNames: '[name]-[hash].js',
  codeSplitting: { groups: [group] },
});
for (const piece of pieces) rmSync(`dist/app/${piece}`);

const first = ['main', 'rolldown-runtime', 'helpers', 'angular', 'libraries', 'start'];
const links = output.map(({ fileName, name, code }) => {
  if (first.includes(name)) {
    // Has the browser compile its functions while it arrives, not one by one when they are first called.
    writeFileSync(`dist/app/${fileName}`, `//# allFunctionsCalledOnLoad\n${code}`);
    return `<link rel="modulepreload" href="${fileName}">`;
  }
  writeFileSync(`dist/app/${fileName}`, code);
  const always = name === 'controls' || name === 'common';
  const pages = linked.filter(page => always || name.split('-').includes(page));
  // The script in the page has them loaded when the address names one of their pages.
  return pages.length ? `<link data-pages="${pages.join(' ')}" href="${fileName}">` : '';
});
const page = readFileSync('dist/app/index.html', 'utf8');
const newMain = output.find(file => file.isEntry).fileName;
writeFileSync('dist/app/index.html', page.replace(main, newMain).replace('<script>', `${links.join('')}<script>`));
