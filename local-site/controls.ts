import type { ServerEvent } from '@/contracts/realtime';
import { Problem } from './http';
import type { Site } from './site';

export type NextAnswer = {
  /** The path below "/api/v1", without its query; "*" stands for every path. */
  path: string;
  method?: string;
  status?: number;
  code?: string;
  message?: string;
  details?: unknown;
  delayMs?: number;
  /** Cuts the line: before the site does anything, or after it has done its work and before it answers. */
  cut?: 'before' | 'after';
  times?: number;
};

export type Seen = { method: string; path: string; headers: Record<string, unknown>; body: string; status: number };

/** What a test makes the whole site do. What only one family knows is a switch of that family's state. */
export class Controls {
  suspended: string | null = null;
  /** While set, every call but those that lead to the update is answered "outdated". */
  minimumVersion: string | null = null;
  socketsRefused = false;
  readonly requests: Seen[] = [];
  private answers: NextAnswer[] = [];

  constructor(private readonly site: Site) {}

  suspend(message = '') {
    this.suspended = message;
  }
  resume() {
    this.suspended = null;
  }
  demandVersion(version: string | null) {
    this.minimumVersion = version;
  }
  /** Ends every sign-in of a person, as another device's "sign out everywhere" does. */
  revoke(employeeId: string) {
    const { tokens } = this.site.enterprise;
    for (const [token, owner] of tokens) if (owner === employeeId) tokens.delete(token);
    this.site.realtime.send({ type: 'session.revoked' }, [employeeId]);
  }
  answerNext(answer: NextAnswer) {
    this.answers.push({ times: 1, ...answer });
  }
  answerNormally() {
    this.answers = [];
  }
  dropSockets() {
    this.site.realtime.drop();
  }
  refuseSockets(refused: boolean) {
    this.socketsRefused = refused;
    if (refused) this.dropSockets();
  }
  /** Sends an event to some people, or to everyone connected. */
  send(event: ServerEvent, employeeIds: string[] | null = null) {
    this.site.send(event, employeeIds);
  }

  /** Takes the planned answer for this call, if there is one. */
  take(method: string, path: string): NextAnswer | null {
    const found = this.answers.find((a) => (a.path === path || a.path === '*') && (!a.method || a.method === method));
    if (!found) return null;
    found.times = (found.times ?? 1) - 1;
    if (found.times <= 0) this.answers = this.answers.filter((answer) => answer !== found);
    return found;
  }

  refuseWhileClosed() {
    if (this.suspended !== null) throw new Problem(403, 'SITE_SUSPENDED', this.suspended);
    if (this.minimumVersion) throw new Problem(426, 'CLIENT_OUTDATED', '当前版本过旧，请更新后继续使用');
  }
}
