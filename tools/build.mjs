/**
 * Runs `ng build`, then regroups its hundreds of chunks with Rolldown, so that each page loads few files. Also lets the
 * browser preload the files of the first page. On a slow connection, links to the catalog open almost twice as fast as
 * with Angular's own option for this, `NG_BUILD_OPTIMIZE_CHUNKS`.
 *
 * Before an upgrade to Angular 22: set `NG_BUILD_OPTIMIZE_CHUNKS=false` for `ng build`, because version 22 regroups the
 * chunks itself, and read `dist/browser-stats.json` instead of `dist/stats.json`.
 */
import { execSync } from 'node:child_process';
import { existsSync, readFileSync, readdirSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { basename } from 'node:path';
import { parseArgs } from 'node:util';
import { rolldown } from 'rolldown';

/** Entry files of the bundles. Each bundle contains the chunks that only this bundle needs. */
const bundles = {
  main: ['main.ts'],
  start: ['app/bootstrap.ts'],
  // Background services, started after the first page has rendered.
  services: ['customer', 'ordering', 'products', 'checkout', 'cart', 'app/start'].map(layer => `${layer}/start.ts`),
  // Needed by every popup.
  popups: ['modal-controller.js', 'alert-controller.js'],
  catalog: ['catalog/catalog.ts', 'ui/controls-start.ts'],
  cart: ['cart/cart.ts', 'ui/controls-start.ts'],
  points: ['loyalty/points/points.ts', 'ui/controls-start.ts'],
  details: ['product-details/product-details.ts', 'ui/controls-start.ts'],
};
/** Bundles that `index.html` preloads if the URL names their page; `services` is preloaded after the first page. */
const preloadedBundles = ['catalog', 'cart', 'points', 'services'];
/** Chunks that are used by at least this many pages and popups are treated as if every visit needed them. */
const commonUserCount = 15;

// Other options of `ng build` are not allowed, because the regrouping would undo them. `parseArgs` throws an error.
const { values: flags } = parseArgs({
  options: { 'base-href': { type: 'string' }, 'source-map': { type: 'boolean' } },
});
const withMaps = flags['source-map'];

// The app can't start with an invalid settings file.
const settings = 'public/settings.json';
try {
  if (existsSync(settings)) JSON.parse(readFileSync(settings, 'utf8'));
} catch ({ message }) {
  throw new Error(`${settings} is not valid JSON: ${message}`);
}

execSync(['ng build --stats-json', ...process.argv.slice(2)].join(' '), { stdio: 'inherit' });
// Licences require that every copy of the app contains this file, also the phone apps.
renameSync('dist/3rdpartylicenses.txt', 'dist/app/3rdpartylicenses.txt');
const read = file => readFileSync(file, 'utf8');
/** Chunks that `ng build` has created. Code that several pages or popups share is in separate chunks. */
const { outputs } = JSON.parse(read('dist/stats.json'));
const chunks = Object.keys(outputs).filter(name => name.endsWith('.js'));
const entries = chunks.filter(name => outputs[name].entryPoint).map(name => [outputs[name].entryPoint, name]);

/** Returns a file and all files that it imports statically, directly or through others. */
function withImports(file, importsOf, found = new Set()) {
  if (found.has(file)) return found;
  found.add(file);
  for (const imported of importsOf(file)) withImports(imported, importsOf, found);
  return found;
}
const importsOf = chunk =>
  outputs[chunk].imports.filter(({ kind }) => kind === 'import-statement').map(({ path }) => path);

const bundleChunks = Object.entries(bundles).map(([bundle, sources]) => {
  const entryChunks = sources.map(source => {
    const [, chunk] = entries.find(([path]) => path.endsWith(`/${source}`)) ?? [];
    if (!chunk) throw new Error(`tools/build.mjs lists ${source}, but no import() loads it`);
    return chunk;
  });
  return { bundle, entryChunks, allChunks: new Set(entryChunks.flatMap(chunk => [...withImports(chunk, importsOf)])) };
});
const chunksOfEntries = entries.map(([, chunk]) => withImports(chunk, importsOf));

const bundlesWith = chunk => bundleChunks.filter(({ allChunks }) => allChunks.has(chunk)).map(({ bundle }) => bundle);
const userCount = chunk => chunksOfEntries.filter(chunks => chunks.has(chunk)).length;
const sourcesOf = chunk => Object.keys(outputs[chunk].inputs);
const isOurs = chunk => sourcesOf(chunk).some(path => !path.includes('node_modules/'));

/**
 * Returns whether many visits need the chunk:
 *
 * - Every visit needs the bundles `main`, `start` and `services`.
 * - A chunk in another bundle must be used by at least `commonUserCount` pages and popups.
 * - A chunk outside the bundles must be the app's own, and be used by at least two pages or popups.
 */
function isCommon(chunk) {
  const [bundle] = bundlesWith(chunk);
  if (bundle) return ['main', 'start', 'services'].includes(bundle) || userCount(chunk) >= commonUserCount;
  return isOurs(chunk) && userCount(chunk) > 1;
}

/**
 * Returns the name of the file that gets the chunk; null if the chunk stays a file of its own. Libraries get separate
 * files, which stay in the browser's cache when the app changes.
 *
 * The names depend on the number of users, so that files never import each other in a cycle: an imported chunk has at
 * least as many users as the chunk that imports it.
 */
function fileOf(chunk) {
  const [bundle, ...others] = bundlesWith(chunk);
  const isLibrary = !isOurs(chunk);
  if (bundle === 'main') return isLibrary ? 'helpers' : 'main';
  if (bundle === 'start' && sourcesOf(chunk).some(path => path.endsWith('@angular/core/fesm2022/core.mjs')))
    return 'angular';
  if (bundle === 'start') return isLibrary ? 'libraries' : 'start';
  // Code that the catalog doesn't need, such as form fields, gets separate files, because most links open the catalog.
  if (userCount(chunk) >= commonUserCount)
    return (isLibrary ? 'controls' : 'common') + ([bundle, ...others].includes('catalog') ? '' : '-fields');
  if (bundle === 'popups') return 'popups';
  if (bundle === 'services') return ['services', ...others.filter(other => other !== 'details')].join('-');
  // The points page needs only a small part of the code that several pages share. This part gets a file of its own.
  if (others.length) return others.includes('points') ? 'pages-points' : 'pages';
  if (bundle) return bundle;
  return [...withImports(chunk, importsOf)].every(isCommon) ? 'shared' : null;
}

const [main] = bundleChunks[0].entryChunks;
const rolldownBundle = await rolldown({
  input: { main: `dist/app/${main}` },
  preserveEntrySignatures: 'allow-extension',
  // Reads the source maps of Angular's chunks, so that the new source maps point to the sources instead of these
  // chunks.
  plugins: withMaps && [{ name: 'maps', load: id => ({ code: read(id), map: read(`${id}.map`) }) }],
});
const group = { name: id => fileOf(basename(id)), debugName: 'parts', includeDependenciesRecursively: false };
const { output: files } = await rolldownBundle.generate({
  minify: true,
  sourcemap: withMaps,
  entryFileNames: '[name]-[hash].js',
  chunkFileNames: '[name]-[hash].js',
  codeSplitting: { groups: [group] },
});
const output = files.filter(({ type }) => type === 'chunk');

/** Returns the files that a bundle needs to run. */
function filesFor(bundle) {
  const { entryChunks } = bundleChunks.find(other => other.bundle === bundle);
  const fileWith = chunk => output.find(({ moduleIds }) => moduleIds.some(id => basename(id) === chunk)).fileName;
  const importsOfFile = name => output.find(({ fileName }) => fileName === name).imports;
  return new Set(entryChunks.flatMap(chunk => [...withImports(fileWith(chunk), importsOfFile)]));
}
const startFiles = new Set([...filesFor('main'), ...filesFor('start')]);
const preloadedFiles = preloadedBundles.map(bundle => ({ bundle, files: filesFor(bundle) }));

const isReplaced = file => chunks.includes(file) || /^(?!styles).*\.map$/.test(file);
for (const file of readdirSync('dist/app').filter(isReplaced)) rmSync(`dist/app/${file}`);
const links = output.map(({ fileName, code, map }) => {
  // Lets the browser compile all functions while the file downloads, instead of each at its first call.
  const hint = startFiles.has(fileName) ? '//# allFunctionsCalledOnLoad\n' : '';
  writeFileSync(`dist/app/${fileName}`, hint + code);
  // The hint adds a line at the beginning of the file, for which the source map needs a semicolon.
  if (map) writeFileSync(`dist/app/${fileName}.map`, `${map}`.replace('"mappings":"', hint ? '$&;' : '$&'));
  const preloadedWith = hint
    ? ['start']
    : preloadedFiles.filter(({ files }) => files.has(fileName)).map(({ bundle }) => bundle);
  // The inline script of `index.html` preloads the links for `start` and for the page in the URL.
  return preloadedWith.length ? `<link data-preload="${preloadedWith.join(' ')}" href="${fileName}">` : '';
});

const pageReplacements = {
  [main]: output.find(file => file.isEntry).fileName,
  '<script>': `${links.join('')}<script>`,
};
let page = read('dist/app/index.html');
for (const [text, replacement] of Object.entries(pageReplacements)) {
  if (!page.includes(text)) throw new Error(`tools/build.mjs doesn't find ${text} in index.html`);
  page = page.replace(text, replacement);
}
writeFileSync('dist/app/index.html', page);

if (!existsSync(settings))
  console.log(`Without ${settings} this build only works with the demo back end: see README.md`);
