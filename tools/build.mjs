/**
 * `ng build` alone makes a working app. This has browsers get it sooner: every page in few files, and those of the first
 * one from the start.
 */
import { execSync } from 'node:child_process';
import { existsSync, readFileSync, readdirSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { rolldown } from 'rolldown';

/** With what visits begin, and what is wanted soon after: each has a file for what it alone needs. */
const parts = {
  main: ['main.ts'],
  start: ['app/bootstrap.ts'],
  // Wakes up behind the first page.
  rooms: ['customer', 'ordering', 'products', 'checkout', 'cart', 'app/start'].map(room => `${room}/start.ts`),
  // In these every popup opens.
  popups: ['modal-controller.js', 'alert-controller.js'],
  catalog: ['catalog/catalog.ts', 'ui/controls-start.ts'],
  cart: ['cart/cart.ts', 'ui/controls-start.ts'],
  points: ['loyalty/points/points.ts', 'ui/controls-start.ts'],
  details: ['product-details/product-details.ts', 'ui/controls-start.ts'],
};
/** Links lead to these, so the browser asks for their files along with the start; for those of the rooms behind it. */
const ahead = ['catalog', 'cart', 'points', 'rooms'];
/** What so many pages and popups need is needed by every visit. */
const many = 15;

// Refuses what the second half of the build would undo.
const { values: flags } = parseArgs({
  options: { 'base-href': { type: 'string' }, 'source-map': { type: 'boolean' } },
});
const withMaps = flags['source-map'];

// With a comma too many in it, no customer could open the app.
const settings = 'public/settings.json';
try {
  if (existsSync(settings)) JSON.parse(readFileSync(settings, 'utf8'));
} catch ({ message }) {
  throw new Error(`${settings} is no JSON: ${message}`);
}

execSync(['ng build --stats-json', ...process.argv.slice(2)].join(' '), { stdio: 'inherit' });
// Goes with each copy of the libraries, in phones too.
renameSync('dist/3rdpartylicenses.txt', 'dist/app/3rdpartylicenses.txt');
const read = file => readFileSync(file, 'utf8');
/** The build's own files: one for each set of pages and popups that share something, which makes hundreds. */
const { outputs } = JSON.parse(read('dist/stats.json'));
const pieces = Object.keys(outputs).filter(name => name.endsWith('.js'));
const entries = pieces.filter(name => outputs[name].entryPoint).map(name => [outputs[name].entryPoint, name]);

/** One and all that it can't do without. */
function withImports(one, importsOf, found = new Set()) {
  if (found.has(one)) return found;
  found.add(one);
  for (const other of importsOf(one)) withImports(other, importsOf, found);
  return found;
}
const importsOf = piece =>
  outputs[piece].imports.filter(({ kind }) => kind === 'import-statement').map(({ path }) => path);

const needs = Object.entries(parts).map(([part, sources]) => {
  const begins = sources.map(source => {
    const [, piece] = entries.find(([path]) => path.endsWith(`/${source}`)) ?? [];
    if (!piece) throw new Error(`tools/build.mjs names ${source}, which no import() asks for any more`);
    return piece;
  });
  return { part, begins, all: new Set(begins.flatMap(piece => [...withImports(piece, importsOf)])) };
});
const users = entries.map(([, piece]) => withImports(piece, importsOf));

const partsWith = piece => needs.filter(({ all }) => all.has(piece)).map(({ part }) => part);
const usersOf = piece => users.filter(all => all.has(piece)).length;
const sourcesOf = piece => Object.keys(outputs[piece].inputs);
const isOurs = piece => sourcesOf(piece).some(path => !path.includes('node_modules/'));

/** It is there with every visit, or is a small thing that several popups share. */
function isAtHand(piece) {
  const [part] = partsWith(piece);
  if (part) return ['main', 'start', 'rooms'].includes(part) || usersOf(piece) >= many;
  return isOurs(piece) && usersOf(piece) > 1;
}

/**
 * Into which file a piece goes; one without stays by itself. What a piece needs has at least as many users, so the files
 * never import each other in circles. Libraries stand apart: browsers keep them when the app changes.
 */
function fileOf(piece) {
  const [part, ...others] = partsWith(piece);
  const library = !isOurs(piece);
  if (part === 'main') return library ? 'helpers' : 'main';
  if (part === 'start' && sourcesOf(piece).some(path => path.endsWith('@angular/core/fesm2022/core.mjs')))
    return 'angular';
  if (part === 'start') return library ? 'libraries' : 'start';
  // Most links lead to the catalog, which has no fields to fill in.
  if (usersOf(piece) >= many)
    return (library ? 'controls' : 'common') + ([part, ...others].includes('catalog') ? '' : '-fields');
  if (part === 'popups') return 'popups';
  if (part === 'rooms') return ['rooms', ...others.filter(other => other !== 'details')].join('-');
  // The points page needs little of what the others share.
  if (others.length) return others.includes('points') ? 'pages-points' : 'pages';
  if (part) return part;
  return [...withImports(piece, importsOf)].every(isAtHand) ? 'shared' : null;
}

const [main] = needs[0].begins;
const bundle = await rolldown({
  input: { main: `dist/app/${main}` },
  preserveEntrySignatures: 'allow-extension',
  // From the served files the maps lead back to the sources, not to the pieces.
  plugins: withMaps && [{ name: 'maps', load: id => ({ code: read(id), map: read(`${id}.map`) }) }],
});
const group = { name: id => fileOf(id.replace(/.*\//, '')), debugName: 'parts', includeDependenciesRecursively: false };
const { output: files } = await bundle.generate({
  minify: true,
  sourcemap: withMaps,
  entryFileNames: '[name]-[hash].js',
  chunkFileNames: '[name]-[hash].js',
  codeSplitting: { groups: [group] },
});
const output = files.filter(({ type }) => type === 'chunk');

/** The files that a part can't do without. */
function filesFor(part) {
  const { begins } = needs.find(other => other.part === part);
  const holding = piece => output.find(({ moduleIds }) => moduleIds.some(id => id.endsWith(`/${piece}`))).fileName;
  const others = name => output.find(({ fileName }) => fileName === name).imports;
  return new Set(begins.flatMap(piece => [...withImports(holding(piece), others)]));
}
const first = new Set([...filesFor('main'), ...filesFor('start')]);
const filesAhead = ahead.map(part => ({ part, files: filesFor(part) }));

// The styles stay as they are.
const replaced = file => pieces.includes(file) || /^(?!styles).*\.map$/.test(file);
for (const file of readdirSync('dist/app').filter(replaced)) rmSync(`dist/app/${file}`);
const links = output.map(({ fileName, code, map }) => {
  // Has the browser compile its functions while it arrives, not one by one when they are first called.
  const hint = first.has(fileName) ? '//# allFunctionsCalledOnLoad\n' : '';
  writeFileSync(`dist/app/${fileName}`, hint + code);
  // In a map, each line ends with a semicolon.
  if (map) writeFileSync(`dist/app/${fileName}.map`, `${map}`.replace('"mappings":"', hint ? '$&;' : '$&'));
  const parts = hint ? ['start'] : filesAhead.filter(({ files }) => files.has(fileName)).map(({ part }) => part);
  // The script in the page has them loaded: those of the start, and of a page when the address names it.
  return parts.length ? `<link data-ahead="${parts.join(' ')}" href="${fileName}">` : '';
});

const inPage = { [main]: output.find(file => file.isEntry).fileName, '<script>': `${links.join('')}<script>` };
let page = read('dist/app/index.html');
for (const [found, wanted] of Object.entries(inPage)) {
  if (!page.includes(found)) throw new Error(`tools/build.mjs finds no ${found} in index.html`);
  page = page.replace(found, wanted);
}
writeFileSync('dist/app/index.html', page);

if (!existsSync(settings))
  console.log(`Without ${settings} this build opens with the demo back end alone: see README.md`);
