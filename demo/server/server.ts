import { IncomingMessage, STATUS_CODES, ServerResponse, createServer } from 'node:http';
import { buffer } from 'node:stream/consumers';
import { bankPage } from '../bank/bank';
import { HttpError } from '../call';
import { operations } from '../operations';
import { phoneVerification } from '../phone-verification';
import { drawPicture } from '../pictures/picture';
import { saveProfilePicture } from '../profile-pictures';
import { customerOf } from '../sign-in';
import { appFile } from './app-files';
import type { Backend } from './backend';
import { lookUp } from './look-up';
import { mapData } from './map-data';
import { ResponseData, json, script, send } from './response-data';
import { settingsFor } from './settings-file';
import { catalogData, staticData } from './static-data';

interface Request {
  /** Base URL of this server, as the browser requested it. */
  origin: string;
  token?: string;
  query: URLSearchParams;
  body: unknown;
  responseDelivered: Promise<boolean>;
}

/** Handlers by the first segment of the URL's path. All other paths belong to the built app. */
const handlers: Record<
  string,
  (backend: Backend, otherSegments: string[], request: Request) => ResponseData | Promise<ResponseData>
> = {
  'settings.json': ({ group }, _, { origin }) => json(settingsFor(origin, group)),
  // The path is `/api/<stage>/<operation>`.
  api: (backend, [, name], request) => runOperation(backend, name, request),
  'store-online': (backend, _, request) => runOperation(backend, 'store-online', request),
  data: (_, otherSegments) => staticData(otherSegments),
  catalog: (backend, otherSegments) => catalogData(otherSegments, backend.now()),
  images: ({ state }, otherSegments) => state.pictures.get(otherSegments.join('/')) ?? drawPicture(otherSegments),
  map: (_, otherSegments) => mapData(otherSegments),
  // Payment pages of all gateways.
  bank: (backend, [gateway], { query, body }) => bankPage(gateway, query, backend.createCall(body)),
  'phone-verification.js': () => script(phoneVerification),
  // Queue for usage statistics. Tests find the messages in `requests`.
  usage: () => json({ success: true }),
};

async function runOperation(
  backend: Backend,
  name: string,
  { token, body, origin, responseDelivered }: Request,
): Promise<ResponseData> {
  const handler = lookUp(operations, name);
  if (!handler) {
    console.warn(`The demo back end has no operation "${name}": add it to demo/operations.ts`);
    return json({ message: `No operation "${name}"` }, 404);
  }
  const call = backend.createCall(body, customerOf(backend.state, token, backend.now()));
  return json(await handler({ ...call, origin, responseDelivered }));
}

async function respond(
  backend: Backend,
  root: string,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<ResponseData | undefined> {
  const responseDelivered = new Promise<boolean>(done => response.once('close', () => done(response.writableFinished)));
  const origin = `http://${request.headers.host}`;
  const { pathname, searchParams: query } = new URL(origin + request.url);
  const path = decodeURIComponent(pathname);
  const [firstSegment, ...otherSegments] = path.slice(1).split('/');
  const requestBody = await buffer(request);
  if (request.method === 'PUT') {
    const type = request.headers['content-type'] ?? '';
    const isSaved = saveProfilePicture(backend.createCall({}), backend.group, otherSegments.at(-1) ?? '', {
      type,
      body: requestBody,
    });
    return json({}, isSaved ? 200 : 403);
  }
  const text = requestBody.toString();
  // Only the queue for usage statistics receives forms instead of JSON.
  const body = firstSegment === 'usage' ? text : JSON.parse(text || '{}');
  const name = otherSegments.at(-1) ?? firstSegment;
  backend.recordRequest({ name, path, ...(requestBody.length && { body }) });

  // Process the request even if the app has given up. Only a `reset`, which replaces the state, cancels it.
  const { state } = backend;
  const fault = await backend.faults.take(path);
  if (fault.fail === 'connection' || state !== backend.state) return undefined;
  if (fault.fail) return json({ message: STATUS_CODES[fault.fail] }, fault.fail);
  if (fault.refuse) return json({ success: false, comment_id: fault.refuse });
  if (fault.response !== undefined) return fault.response === '' ? { ...json(''), body: '' } : json(fault.response);

  const handle = lookUp(handlers, firstSegment) ?? (() => appFile(root, path));
  let result: ResponseData;
  try {
    result = await handle(backend, otherSegments, {
      origin,
      token: request.headers.authorization,
      query,
      body,
      responseDelivered,
    });
  } finally {
    // Don't delay images: browsers open only six connections per host, so images would block other requests.
    if (firstSegment !== 'images') await backend.slowNetwork.delay(name);
  }
  if (fault.loseResponse === 'silently') await responseDelivered;
  if (fault.loseResponse) return undefined;
  // Ends with a brace, because half a script can be valid by chance.
  if (fault.truncate)
    return { ...result, body: result.body.slice(0, result.body.lastIndexOf('{', result.body.length / 2) + 1) };
  if (fault.addedFields) return json({ ...JSON.parse(result.body.toString()), ...fault.addedFields });
  return fault.immutable ? { ...result, immutable: true } : result;
}

const errorResponse = (error: unknown): ResponseData => {
  const isMalformed = error instanceof SyntaxError || error instanceof URIError;
  const status = error instanceof HttpError ? error.status : isMalformed ? 400 : 500;
  const isDisconnected = (error as NodeJS.ErrnoException).code === 'ECONNRESET';
  if (status === 500 && !isDisconnected) console.error(error);
  return json({ message: STATUS_CODES[status] }, status);
};

/** Creates the server for the app, its data, the API and the WebSocket channels. */
export function serve(backend: Backend, root: string) {
  const server = createServer(async (request, response) => {
    const result = await respond(backend, root, request, response).catch(errorResponse);
    if (result) await send(request, response, result);
    else request.socket.destroy();
  });
  return server.on('upgrade', (request, socket, head) => backend.channels.open(request, socket, head));
}
