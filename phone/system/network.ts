import { WebSocket } from 'ws';
import type { Part, System } from './system';

type Call = { method: string; headers: [string, string][] };
type Answer = { status: number; statusText: string; url: string; headers: [string, string][]; bytes: ArrayBuffer };

/** The app's calls, all of which reach the one site there is. */
export class Network {
  readonly calls: string[] = [];
  private readonly sockets = new Map<number, WebSocket>();

  constructor(private readonly system: System) {}

  async fetch(url: string, { method, headers }: Call, body?: Uint8Array<ArrayBuffer> | null): Promise<Answer> {
    const { origin } = this.system.device;
    if (!origin) return new Promise(() => {});
    const answer = await fetch(url.replace(/^https?:\/\/[^/]+/, origin), { method, headers, body });
    this.calls.push(`${method} ${new URL(url).pathname} ${answer.status}`);
    const { status, statusText } = answer;
    return { status, statusText, url, headers: [...answer.headers], bytes: await answer.arrayBuffer() };
  }

  /** React Native's own sockets. */
  socketModule(): Part {
    return {
      addListener: () => {},
      removeListeners: () => {},
      connect: (url: string, _: unknown, { headers }: { headers?: Record<string, string> }, id: number) =>
        this.connect(url, headers, id),
      send: (text: string, id: number) => this.sockets.get(id)?.send(text),
      close: (_: number, __: string, id: number) => this.sockets.get(id)?.close(),
      ping: () => {},
    };
  }

  end() {
    for (const socket of this.sockets.values()) socket.terminate();
  }

  private connect(url: string, headers: Record<string, string> | undefined, id: number) {
    const { origin } = this.system.device;
    if (!origin) return;
    const socket = new WebSocket(url.replace(/^wss?:\/\/[^/]+/, origin.replace('http', 'ws')), { headers });
    const tell = (event: string, data: Part) => this.system.tell(event, { id, ...data });
    socket.on('open', () => tell('websocketOpen', { protocol: '' }));
    socket.on('message', (data) => tell('websocketMessage', { type: 'text', data: String(data) }));
    socket.on('close', (code, reason) => tell('websocketClosed', { code, reason: String(reason) }));
    socket.on('error', ({ message }) => tell('websocketFailed', { message }));
    this.sockets.set(id, socket);
  }
}
