import { createServer } from 'node:http';

/** The demo back end. */
export async function createDemo({ port = 0 } = {}) {
  const server = createServer((_, answer) => answer.end('demo'));
  await new Promise<void>(done => server.listen(port, '127.0.0.1', done));
  const address = server.address();
  if (!address || typeof address === 'string') throw new Error('The demo back end has no port');
  return { url: `http://localhost:${address.port}`, reset: () => undefined, close: () => server.close() };
}
