import { readFile } from 'node:fs/promises';
import { resolve } from 'node:path';
import { build } from 'esbuild';
import { avenues, parks, sea, streets } from '../data/streets';
import { translate } from '../data/words';
import { findHouses, formatAddress } from '../streets';
import { type ResponseData, json, notFound, script, contentTypeOf } from './response-data';

let libraryScript: Promise<string> | undefined;

const bundleLibrary = async () => {
  const entryPoints = [resolve(import.meta.dirname, '../map/library.ts')];
  const { outputFiles } = await build({ entryPoints, bundle: true, minify: true, write: false });
  return outputFiles[0].text;
};

/** Pages that replace the website of the map service. The app opens them in a new tab. */
const pages = ['search.html', 'directions.html'];

/** Returns the replacement for the map library, one of `pages`, or data that the library requests. */
export async function mapData([languageOrFile, resource, ...searchTerms]: string[]): Promise<ResponseData> {
  if (languageOrFile === 'library.js') return script(await (libraryScript ??= bundleLibrary()));
  if (pages.includes(languageOrFile))
    return {
      type: contentTypeOf(languageOrFile),
      body: await readFile(resolve(import.meta.dirname, '../map', languageOrFile)),
    };
  if (resource === 'suggestions')
    return json(
      findHouses(searchTerms.join('/'))
        .slice(0, 5)
        .map(house => formatAddress(house, languageOrFile)),
    );
  if (resource !== 'ground') return notFound();
  return json({
    streets: streets.map(({ name, ends }) => ({ name: translate(name, languageOrFile), ends })),
    avenues,
    parks,
    sea,
  });
}
