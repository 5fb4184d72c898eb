import { createHash } from 'node:crypto';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { extname } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';

export interface ResponseData {
  status?: number;
  type: string;
  body: string | Buffer;
  /** True if the content of this URL never changes. Browsers then cache it for a year. */
  immutable?: boolean;
  /** True if browsers can cache the response for ten minutes. */
  cacheBriefly?: boolean;
}

const contentTypes: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.webmanifest': 'application/manifest+json',
  '.txt': 'text/plain; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
};

export const contentTypeOf = (path: string) => contentTypes[extname(path)] ?? 'application/octet-stream';

export const json = (body: unknown, status = 200): ResponseData => ({
  status,
  type: contentTypes['.json'],
  body: JSON.stringify(body ?? null),
});

export const script = (body: string): ResponseData => ({ type: contentTypes['.js'], body });

export const svg = (body: string): ResponseData => ({ type: contentTypes['.svg'], body });

export const notFound = (message = 'No such file'): ResponseData => ({
  status: 404,
  type: contentTypes['.txt'],
  body: message,
});

const brotli = promisify(brotliCompress);
const compressors = {
  br: (body: Buffer) => brotli(body, { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } }),
  gzip: promisify(gzip),
};
const compressedBodies = new Map<string, Buffer>();

/** Compresses the body as real hosts do, so that tests measure realistic download sizes. */
async function compress(body: Buffer, encoding: keyof typeof compressors, etag: string, cache?: boolean) {
  const key = encoding + etag;
  const result = compressedBodies.get(key) ?? (await compressors[encoding](body));
  if (cache) compressedBodies.set(key, result);
  return result;
}

export async function send(request: IncomingMessage, response: ServerResponse, data: ResponseData) {
  const { status = 200, type, immutable, cacheBriefly } = data;
  let body: Buffer = Buffer.from(data.body);
  const etag = `"${createHash('sha1').update(body).digest('base64url')}"`;
  response.setHeader('content-type', type);
  const cacheControl = immutable ? 'public, max-age=31536000, immutable' : cacheBriefly && 'max-age=600';
  response.setHeader('cache-control', cacheControl || 'no-cache');
  response.setHeader('vary', 'accept-encoding');
  if (request.method === 'GET' && status === 200) {
    response.setHeader('etag', etag);
    if (request.headers['if-none-match'] === etag) return response.writeHead(304).end();
  }
  const acceptedEncodings = String(request.headers['accept-encoding'] ?? '');
  const encoding = (['br', 'gzip'] as const).find(name => acceptedEncodings.includes(name));
  if (encoding && body.length > 1000 && /text|json|javascript|svg|xml/.test(type)) {
    body = await compress(body, encoding, etag, immutable);
    response.setHeader('content-encoding', encoding);
  }
  return response.writeHead(status, { 'content-length': body.length }).end(body);
}
