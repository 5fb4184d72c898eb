import { readFile } from 'node:fs/promises';
import { extname, join, sep } from 'node:path';
import { ResponseData, notFound, contentTypeOf } from './response-data';

/** Matches scripts and styles whose name contains a hash of their content. */
const hashedName = /-[\w-]{8}\.(js|css)$/;

/** Returns a file of the built app, or `index.html` for a path without a file extension. */
export async function appFile(root: string, path: string): Promise<ResponseData> {
  const fileName = extname(path) ? path : '/index.html';
  const file = join(root, fileName);
  try {
    if (!file.startsWith(root + sep)) throw new Error('outside');
    // iPhones load uncached SVG images again on each page, and show nothing until they arrive.
    const cacheBriefly = extname(file) === '.svg';
    return { type: contentTypeOf(file), body: await readFile(file), immutable: hashedName.test(file), cacheBriefly };
  } catch {
    return notFound(fileName === '/index.html' ? `No app in ${root}: run "npm run build" first.` : undefined);
  }
}
