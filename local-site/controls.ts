import type { ServerEvent } from '@/contracts/realtime';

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

/**
 * What a test makes the site do. Journeys call these directly; by hand, post {"do": "suspend", "with": ["…"]}
 * to /__site of a running site.
 */
export class Controls {
  suspended: string | null = null;
  /** While set, every call but those that lead to the update is answered "outdated". */
  minimumVersion: string | null = null;
  /** The newest version of the app, and what the site says of it. */
  newestVersion: { version: string; notice: string | null } | null = null;
  socketsRefused = false;
  siteList: unknown = null;
  /** Whether messages can be asked for around one of them, which older sites can't answer. */
  knowsWindows = true;
  readonly requests: Seen[] = [];
  private answers: NextAnswer[] = [];

  constructor(
    private readonly realtime: {
      drop: () => void;
      send: (event: ServerEvent, employeeIds: string[] | null) => void;
      forget: (employeeId: string) => void;
    },
  ) {}

  suspend(message = '') {
    this.suspended = message;
  }
  resume() {
    this.suspended = null;
  }
  demandVersion(version: string | null) {
    this.minimumVersion = version;
  }
  offerVersion(version: string, notice: string | null = null) {
    this.newestVersion = { version, notice };
  }
  /** Ends every sign-in of a person, as another device's "sign out everywhere" does. */
  revoke(employeeId: string) {
    this.realtime.forget(employeeId);
  }
  answerNext(answer: NextAnswer) {
    this.answers.push({ times: 1, ...answer });
  }
  answerNormally() {
    this.answers = [];
  }
  dropSockets() {
    this.realtime.drop();
  }
  refuseSockets(refused: boolean) {
    this.socketsRefused = refused;
    if (refused) this.realtime.drop();
  }
  /** Sends an event to some people, or to everyone connected. */
  send(event: ServerEvent, employeeIds: string[] | null = null) {
    this.realtime.send(event, employeeIds);
  }
  publishSiteList(list: unknown) {
    this.siteList = list;
  }

  /** Takes the planned answer for this call, if there is one. */
  take(method: string, path: string): NextAnswer | null {
    const found = this.answers.find((a) => (a.path === path || a.path === '*') && (!a.method || a.method === method));
    if (!found) return null;
    found.times = (found.times ?? 1) - 1;
    if (found.times <= 0) this.answers = this.answers.filter((answer) => answer !== found);
    return found;
  }
}
