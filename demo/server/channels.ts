import { randomUUID } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { WebSocket, WebSocketServer } from 'ws';
import type { Customer } from '../../src/core/records/customer';
import { anonymousMessageHandlers, customerMessageHandlers } from '../operations';
import { customerOf } from '../sign-in';
import type { Backend } from './backend';
import { lookUp } from './look-up';

/** WebSocket connections of guests and of signed-in customers, who need a token. */
export class Channels {
  private readonly sockets = new WebSocketServer({ noServer: true });
  private readonly mobileBySocket = new Map<WebSocket, string>();
  private isBlocked = false;

  constructor(private readonly backend: Backend) {}

  open(request: IncomingMessage, connection: Duplex, head: Buffer) {
    const { pathname, searchParams } = new URL(`http://localhost${request.url}`);
    const [, channel, stage] = pathname.split('/');
    connection.on('error', () => connection.destroy());
    const refuse = (status: string) => connection.end(`HTTP/1.1 ${status}\r\nConnection: close\r\n\r\n`);
    if (this.isBlocked) return refuse('503 Service Unavailable');
    if (!['qvsocket', 'qvusers'].includes(channel) || !['prod', 'dev'].includes(stage)) return refuse('404 Not Found');

    // The app sends the token in quotes.
    const token = searchParams.get('Authorizer')?.replaceAll('"', '');
    const customer = customerOf(this.backend.state, token, this.backend.now());
    if (channel === 'qvusers' && !customer) return refuse('401 Unauthorized');

    return this.sockets.handleUpgrade(request, connection, head, socket => {
      const connectionId = randomUUID();
      const mobile = channel === 'qvusers' ? customer?.mobile : undefined;
      if (mobile) this.mobileBySocket.set(socket, mobile);
      socket.on('error', () => socket.terminate());
      socket.on('close', () => this.mobileBySocket.delete(socket));
      socket.on('message', data => {
        this.receive(socket, String(data), connectionId, pathname, mobile).catch(error => console.error(error));
      });
    });
  }

  private async receive(socket: WebSocket, text: string, connectionId: string, path: string, mobile?: string) {
    const { backend } = this;
    const message = JSON.parse(text) as { type: string };
    backend.recordRequest({ name: message.type, path, body: message });
    const fault = await backend.faults.take(message.type);
    if (fault.fail) return socket.terminate();

    const customer = mobile ? backend.state.customers.get(mobile) : undefined;
    const handler = lookUp(mobile ? customerMessageHandlers : anonymousMessageHandlers, message.type);
    let event: unknown;
    if (message.type === 'user-test-connection') event = { statusCode: 200, connectionId };
    else if (handler) event = await handler(backend.createCall(message, customer));
    else console.warn(`The channel ${path} knows no message "${message.type}"`);
    if (fault.response !== undefined) event = fault.response;
    await backend.slowNetwork.delay(message.type);
    if (event && !fault.loseResponse) socket.send(JSON.stringify(event));
  }

  sendEvent(customer: Pick<Customer, 'mobile'>, event: object) {
    for (const [socket, mobile] of this.mobileBySocket) {
      if (mobile === customer.mobile) socket.send(JSON.stringify(event));
    }
  }

  /** Closes all connections. The app can reconnect immediately. */
  drop() {
    this.sockets.clients.forEach(socket => socket.terminate());
  }

  /** If `blocked`, closes all connections and refuses new ones. Otherwise accepts connections again. */
  block(blocked: boolean) {
    this.isBlocked = blocked;
    if (blocked) this.drop();
  }
}
