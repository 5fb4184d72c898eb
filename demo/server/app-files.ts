import { readFile } from 'node:fs/promises';
import { extname, join, sep } from 'node:path';
import { Reply, notFound, typeOf } from './reply';

/** The build writes a hash into the names of its own scripts and styles. */
const hashed = /-[\w-]{8}\.(js|css)$/;

/** The built app: its files, and its page for every address that names none. */
export async function appFile(root: string, path: string): Promise<Reply> {
  const wanted = extname(path) ? path : '/index.html';
  const file = join(root, wanted);
  try {
    if (!file.startsWith(root + sep)) throw new Error('outside');
    // On each page iPhones ask again for drawings that may not be kept, and show none until they are there.
    const lasting = extname(file) === '.svg';
    return { type: typeOf(file), body: await readFile(file), immutable: hashed.test(file), lasting };
  } catch {
    return notFound(wanted === '/index.html' ? `No app in ${root}: run "npm run build" first.` : undefined);
  }
}
