import { IncomingMessage, STATUS_CODES, ServerResponse, createServer } from 'node:http';
import { buffer } from 'node:stream/consumers';
import { bankPage } from '../bank/bank';
import { HttpError } from '../call';
import { operations } from '../operations';
import { phoneVerification } from '../phone-verification';
import { picture } from '../pictures/picture';
import { takePicture } from '../profile-pictures';
import { customerOf } from '../sign-in';
import { appFile } from './app-files';
import { mapData } from './map-data';
import { own } from './own';
import { Reply, json, script, send } from './reply';
import { settingsFor } from './settings-file';
import { catalogData, staticData } from './static-data';
import type { World } from './world';

interface Request {
  /** Base URL of this server, as the browser requested it. */
  origin: string;
  token?: string;
  query: URLSearchParams;
  body: unknown;
  answered: Promise<boolean>;
}

/** Handlers by the first segment of the URL's path. All other paths belong to the built app. */
const rooms: Record<string, (world: World, rest: string[], request: Request) => Reply | Promise<Reply>> = {
  'settings.json': ({ group }, _, { origin }) => json(settingsFor(origin, group)),
  // The path is `/api/<stage>/<operation>`.
  api: (world, [, name], request) => operate(world, name, request),
  'store-online': (world, _, request) => operate(world, 'store-online', request),
  data: (_, rest) => staticData(rest),
  catalog: (world, rest) => catalogData(rest, world.now()),
  images: ({ state }, rest) => state.pictures.get(rest.join('/')) ?? picture(rest),
  map: (_, rest) => mapData(rest),
  // Payment pages of all gateways.
  bank: (world, [gateway], { query, body }) => bankPage(gateway, query, world.call(body)),
  'phone-verification.js': () => script(phoneVerification),
  // Analytics messages. Tests read them in `requests`.
  usage: () => json({ success: true }),
};

async function operate(world: World, name: string, { token, body, origin, answered }: Request): Promise<Reply> {
  const handler = own(operations, name);
  if (!handler) {
    console.warn(`The demo back end has no operation "${name}": add it to demo/operations.ts`);
    return json({ message: `No operation "${name}"` }, 404);
  }
  const call = world.call(body, customerOf(world.state, token, world.now()));
  return json(await handler({ ...call, origin, answered }));
}

async function answer(
  world: World,
  root: string,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<Reply | undefined> {
  const answered = new Promise<boolean>(done => response.once('close', () => done(response.writableFinished)));
  const origin = `http://${request.headers.host}`;
  const { pathname, searchParams: query } = new URL(origin + request.url);
  const path = decodeURIComponent(pathname);
  const [room, ...rest] = path.slice(1).split('/');
  const sent = await buffer(request);
  if (request.method === 'PUT') {
    const type = request.headers['content-type'] ?? '';
    const taken = takePicture(world.call({}), world.group, rest.at(-1) ?? '', { type, body: sent });
    return json({}, taken ? 200 : 403);
  }
  const body = sent.length ? JSON.parse(sent.toString()) : {};
  const name = rest.at(-1) ?? room;
  world.note({ name, path, ...(sent.length && { body }) });

  // Process the request even if the app has given up, but not after a `reset`.
  const { state } = world;
  const fault = await world.faults.meet(path);
  if (fault.fail === 'connection' || state !== world.state) return undefined;
  if (fault.fail) return json({ message: STATUS_CODES[fault.fail] }, fault.fail);
  if (fault.refuse) return json({ success: false, comment_id: fault.refuse });
  if (fault.answer !== undefined) return fault.answer === '' ? { ...json(''), body: '' } : json(fault.answer);

  const open = own(rooms, room) ?? (() => appFile(root, path));
  let reply: Reply;
  try {
    reply = await open(world, rest, { origin, token: request.headers.authorization, query, body, answered });
  } finally {
    // Don't delay images: browsers open six connections per host, so images would block all other requests.
    if (room !== 'images') await world.line.carry(name);
  }
  if (fault.lose === 'silently') await answered;
  if (fault.lose) return undefined;
  if (fault.damage) return { ...reply, body: reply.body.slice(0, reply.body.length / 2) };
  return fault.immutable ? { ...reply, immutable: true } : reply;
}

const failed = (error: unknown): Reply => {
  const unreadable = error instanceof SyntaxError || error instanceof URIError;
  const status = error instanceof HttpError ? error.status : unreadable ? 400 : 500;
  const hasLeft = (error as NodeJS.ErrnoException).code === 'ECONNRESET';
  if (status === 500 && !hasLeft) console.error(error);
  return json({ message: STATUS_CODES[status] }, status);
};

/** Creates the server for the app, its data, the API and the WebSocket channels. */
export function serve(world: World, root: string) {
  const server = createServer(async (request, response) => {
    const reply = await answer(world, root, request, response).catch(failed);
    if (reply) await send(request, response, reply);
    else request.socket.destroy();
  });
  return server.on('upgrade', (request, socket, head) => world.channels.open(request, socket, head));
}
