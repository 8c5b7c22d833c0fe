import { createServer } from 'node:http';
import type { ServerEvent } from '@/contracts/realtime';
import type { Person } from './enterprise';
import { API } from './http';
import { Site } from './site';

/** What goes over the network comes out as a copy. */
const asSent = (value: unknown) => (value === undefined ? undefined : JSON.parse(JSON.stringify(value)));

/**
 * A site without a network: the test hands over each call and each event itself, and so decides when they arrive.
 * It has the families that were asked for with `of`.
 */
export class InProcessSite extends Site {
  constructor(hear: (event: ServerEvent, employeeIds: string[] | null) => void = () => {}) {
    const nothing = () => undefined;
    super({
      http: createServer(),
      send: (event, employeeIds) => hear(asSent(event), employeeIds),
      sendToRoom: nothing,
      isOnline: () => false,
      onPresence: nothing,
      onSocket: nothing,
      drop: nothing,
      close: async () => {},
    });
  }

  /** What the site answers to a person; a refusal is thrown as a `Problem`. */
  ask(me: Person, method: string, address: string, body?: unknown): unknown {
    const { tokens } = this.enterprise;
    const token = [...tokens.keys()].find((one) => tokens.get(one) === me.id) ?? this.enterprise.signIn(me);
    const answer = this.answer({
      method,
      url: new URL(API + address, 'http://site'),
      headers: { host: 'site', authorization: `Bearer ${token}` },
      bytes: Buffer.from(JSON.stringify(body) ?? ''),
    });
    return answer instanceof Promise ? answer.then(asSent) : asSent(answer);
  }
}
