import { readFile } from 'node:fs/promises';
import { extname, join, sep } from 'node:path';
import { Reply, notFound, typeOf } from './reply';

/** Scripts and styles whose name contains a hash of their content. */
const hashed = /-[\w-]{8}\.(js|css)$/;

/** Returns a file of the built app, or `index.html` for a path without a file extension. */
export async function appFile(root: string, path: string): Promise<Reply> {
  const wanted = extname(path) ? path : '/index.html';
  const file = join(root, wanted);
  try {
    if (!file.startsWith(root + sep)) throw new Error('outside');
    // iPhones load uncached SVG images again on each page, and show nothing until they arrive.
    const lasting = extname(file) === '.svg';
    return { type: typeOf(file), body: await readFile(file), immutable: hashed.test(file), lasting };
  } catch {
    return notFound(wanted === '/index.html' ? `No app in ${root}: run "npm run build" first.` : undefined);
  }
}
