/** Builds the app so that a browser loads and compiles all code of the first page from the start. */
import { execSync } from 'node:child_process';
import { readFileSync, writeFileSync } from 'node:fs';

// Merges hundreds of small files into few.
process.env.NG_BUILD_OPTIMIZE_CHUNKS = 'true';
execSync('ng build --stats-json', { stdio: 'inherit' });

const { outputs } = JSON.parse(readFileSync('dist/stats.json', 'utf8'));
const importsOf = (file, kind) => outputs[file].imports.filter(one => one.kind === kind).map(({ path }) => path);
const main = Object.keys(outputs).find(file => outputs[file].entryPoint === 'src/main.ts');
const [start] = importsOf(main, 'dynamic-import');

const change = (file, edit) => writeFileSync(`dist/app/${file}`, edit(readFileSync(`dist/app/${file}`, 'utf8')));
const links = [start, ...importsOf(start, 'import-statement')].map(file => `<link rel="modulepreload" href="${file}">`);
change('index.html', page => page.replace('</head>', `${links.join('')}</head>`));
// Has the browser compile its functions while it arrives, not one by one when they are first called.
change(start, code => `//# allFunctionsCalledOnLoad\n${code}`);
