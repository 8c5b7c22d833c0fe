import { WebSocket } from 'ws';
import { SharedObject } from './expo';
import type { Part, System } from './system';

type Call = { method: string; headers: [string, string][] };
type Answer = { status: number; statusText: string; url: string; headers: [string, string][]; bytes: ArrayBuffer };
type Bytes = Uint8Array<ArrayBuffer>;

const NO_LINE = 'Unable to resolve host: No address associated with hostname';

/** The app's calls, all of which reach the one site there is. */
export class Network {
  /** How many calls wait for an answer. */
  waiting = 0;
  private hasLine = true;
  private readonly sockets = new Map<number, WebSocket>();

  constructor(private readonly system: System) {}

  /** Rejects as the system does, when no answer comes. */
  async fetch(url: string, { method, headers }: Call, body?: Bytes | null, signal?: AbortSignal): Promise<Answer> {
    const { origin } = this.system.device;
    if (!origin) return new Promise(() => {});
    if (!this.hasLine) throw new Error(NO_LINE);
    this.waiting += 1;
    try {
      const answer = await fetch(url.replace(/^https?:\/\/[^/]+/, origin), { method, headers, body, signal });
      const { status, statusText } = answer;
      return { status, statusText, url, headers: [...answer.headers], bytes: await answer.arrayBuffer() };
    } finally {
      this.waiting -= 1;
    }
  }

  /** The app's `fetch`. */
  fetchModule(): Part {
    const { system } = this;
    const ask = this.fetch.bind(this);
    class NativeResponse extends SharedObject {
      answer?: Answer;
      redirected = false;
      get status() {
        return this.answer?.status ?? -1;
      }
      get statusText() {
        return this.answer?.statusText ?? '';
      }
      get url() {
        return this.answer?.url ?? '';
      }
      get _rawHeaders() {
        return this.answer?.headers ?? [];
      }
      async startStreaming() {
        return new Uint8Array(this.answer!.bytes);
      }
      cancelStreaming() {}
      async arrayBuffer() {
        return this.answer!.bytes;
      }
      async text() {
        return new TextDecoder().decode(this.answer!.bytes);
      }
    }
    class NativeRequest extends SharedObject {
      private readonly stop = new AbortController();
      constructor(private readonly response: NativeResponse) {
        super();
      }
      async start(url: string, call: Call, body: Bytes | null) {
        try {
          this.response.answer = await ask(url, call, body, this.stop.signal);
        } catch (error) {
          const isCancelled = this.stop.signal.aborted;
          throw system.error(isCancelled ? 'ERR_FETCH_REQUEST_CANCELED' : 'ERR_IO', String(error));
        }
        system.later(() => this.response.emit('readyForJSFinalization'));
      }
      cancel() {
        this.stop.abort();
      }
    }
    return { NativeRequest, NativeResponse };
  }

  /** React Native's own requests. */
  requestModule(): Part {
    const running = new Map<number, AbortController>();
    const tell = (event: string, id: number, ...data: unknown[]) => this.system.tell(event, [id, ...data]);
    const send = async (url: string, id: number, call: Call, text: string | undefined, asks: string) => {
      const stop = new AbortController();
      running.set(id, stop);
      const body = text === undefined ? null : new Uint8Array(new TextEncoder().encode(text));
      try {
        const { status, headers, bytes } = await this.fetch(url, call, body, stop.signal);
        tell('didReceiveNetworkResponse', id, status, Object.fromEntries(headers), url);
        tell('didReceiveNetworkData', id, Buffer.from(bytes).toString(asks === 'base64' ? 'base64' : 'utf8'));
        tell('didCompleteNetworkResponse', id, null, false);
      } catch (error) {
        if (running.delete(id)) tell('didCompleteNetworkResponse', id, String(error), false);
      }
    };
    return {
      addListener: () => {},
      removeListeners: () => {},
      sendRequest: (method: string, url: string, id: number, headers: Call['headers'], data: Part, asks: string) => {
        const isText = !['blob', 'formData', 'uri', 'base64'].some((kind) => data[kind]);
        if (!isText || asks === 'blob')
          this.system.fail(new Error('No part of the phone sends or gets anything but text'));
        void send(url, id, { method, headers }, data.string as string | undefined, asks);
      },
      abortRequest: (id: number) => {
        const request = running.get(id);
        running.delete(id);
        request?.abort();
      },
    };
  }

  /** React Native's own sockets. */
  socketModule(): Part {
    return {
      addListener: () => {},
      removeListeners: () => {},
      connect: (url: string, _: unknown, { headers }: { headers?: Record<string, string> }, id: number) =>
        this.connect(url, headers, id),
      send: (text: string, id: number) => this.sockets.get(id)?.send(text),
      sendBinary: (data: string, id: number) => this.sockets.get(id)?.send(Buffer.from(data, 'base64')),
      close: (code: number, reason: string, id: number) => this.sockets.get(id)?.close(code, reason),
    };
  }

  /** Breaks off whatever is open, and lets nothing begin until the line is back. */
  loseLine() {
    this.hasLine = false;
    this.end();
  }

  findLine() {
    this.hasLine = true;
  }

  end() {
    for (const socket of this.sockets.values()) socket.terminate();
  }

  private connect(url: string, headers: Record<string, string> | undefined, id: number) {
    const { origin } = this.system.device;
    if (!origin) return;
    const tell = (event: string, data: Part) => this.system.tell(event, { id, ...data });
    if (!this.hasLine) return void this.system.later(() => tell('websocketFailed', { message: NO_LINE }));
    const socket = new WebSocket(url.replace(/^wss?:\/\/[^/]+/, origin.replace('http', 'ws')), { headers });
    socket.on('open', () => tell('websocketOpen', { protocol: '' }));
    socket.on('message', (data: Buffer, isBinary) =>
      tell('websocketMessage', {
        type: isBinary ? 'binary' : 'text',
        data: data.toString(isBinary ? 'base64' : 'utf8'),
      }),
    );
    socket.on('close', (code, reason) => tell('websocketClosed', { code, reason: String(reason) }));
    socket.on('error', ({ message }) => tell('websocketFailed', { message }));
    this.sockets.set(id, socket);
  }
}
