/*
 * Serves the list of the enterprise's apps, the tokens for their pages and the tasks that wait in
 * them, and runs a second server for the pages themselves. A person gets a token from the site,
 * the page sends it back when a task is approved, and the task is then noted as done. It leaves
 * the pending list only when the site is asked to refresh it. All of this lives in memory, in the
 * sets and the map of one object.
 */
import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import type { IncomingMessage, Server, ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { AppTaskHandleDto, EmbedToken, EnterpriseApp } from '@/contracts/apps';
import type { PendingItemDto } from '@/contracts/cards';
import { sampleId } from '../company';
import type { Person } from '../enterprise';
import { notFound, readBytes, serverFor, urlOf } from '../http';
import { minutesAgo } from '../moments';
import { Pending } from '../pending/pending';
import type { Site } from '../site';
import { inLanguage, type Tell, traditional } from '../words/language';
import { appPage } from './page';
import { APP_TASKS, APPS, type AppTask } from './samples';

/** How long a token lets a page act for somebody. */
const TOKEN_MINUTES = 30;

/** The enterprise's own apps. Their pages stand on a port of their own, as they do on a server of their own. */
export class Apps {
  /** embed token → employee id */
  private readonly tokens = new Map<string, string>();
  /**
   * A copy of the samples, so that removing a task here leaves APP_TASKS whole for another site.
   */
  private readonly waiting = new Set(APP_TASKS);
  /** Done in the app, of which the site learns when it asks. */
  private readonly done = new Set<AppTask>();
  /**
   * Null until an address of a page is first needed.
   */
  private pages: Server | null = null;

  constructor(private readonly site: Site) {
    const { on } = site;
    site.of(Pending).from((me) => this.waitingFor(me));
    on('GET /apps', {}, async ({ origin }) => Promise.all(APPS.map(({ key }) => this.appOf(key, origin))));
    on('POST /apps/:key/embed-token', {}, async ({ me, params, origin }) =>
      this.mint(me, await this.appOf(params.key!, origin)),
    );
    on('POST /app-tasks/:id/handle', {}, async ({ me, params, origin }): Promise<AppTaskHandleDto> => {
      const task = this.taskOf(me, params.id!);
      // Somebody else's task is looked for only among one's own, and so counts as not found.
      if (!task) throw notFound();
      const { name: appName, entryUrl } = await this.appOf(task.appKey, origin);
      const { appKey, route, title } = task;
      return { appKey, appName, entryUrl, route, title, actionLabel: this.wordedFor(me)(task.actionLabel) };
    });
    on('POST /app-tasks/:id/refresh', {}, ({ me, params }) => {
      const task = this.taskOf(me, params.id!);
      // A task not yet done in the app stays. One that is unknown or already gone is passed over
      // without an error, so refreshing twice does no more than once.
      if (task && this.done.has(task)) this.waiting.delete(task);
    });
  }

  private async appOf(key: string, origin: string): Promise<EnterpriseApp> {
    const app = APPS.find((one) => one.key === key);
    if (!app) throw notFound();
    // The app's own values come last and win over these defaults.
    return {
      id: sampleId('app', key),
      entryUrl: `${await this.originOfPages(origin)}/${key}/`,
      installed: true,
      enabled: true,
      availability: 'available',
      accessible: true,
      ...app,
    };
  }

  private mint(me: Person, { entryUrl, name, grantedScopes }: EnterpriseApp): EmbedToken {
    // Each request gets a new token and those given before stay in the map, so a page opened
    // earlier can go on with its own. The map is what leads from a token back to its person.
    const token = randomUUID();
    this.tokens.set(token, me.id);
    const { id, name: enterpriseName } = this.site.enterprise;
    return {
      token,
      expiresAt: minutesAgo(-TOKEN_MINUTES),
      user: {
        id: me.id,
        name: me.name,
        email: me.email,
        avatarUrl: null,
        department: { id: sampleId('department', me.department), name: me.department },
        position: me.position,
        role: null,
        appRole: null,
        enterprise: { id, name: enterpriseName },
      },
      scopes: grantedScopes,
      entryUrl,
      standalone: false,
      appName: name,
    };
  }

  private tasksOf(me: Person): AppTask[] {
    // Compares the objects themselves and not their ids, so me has to be the very person that the
    // enterprise holds.
    return [...this.waiting].filter(({ owner }) => this.site.enterprise.named(owner) === me);
  }

  private taskOf(me: Person, id: string): AppTask | undefined {
    return this.tasksOf(me).find((task) => task.id === id);
  }

  /** An app's words show as they are sent, and so it sends them in the reader's language. */
  private wordedFor({ id }: Person): (text: string) => string {
    // The language is looked up each time a text is worded, so a change of language shows at the
    // next reading.
    return (text) => inLanguage(this.site.enterprise.languages.get(id), text);
  }

  private waitingFor(me: Person): PendingItemDto[] {
    const say = this.wordedFor(me);
    // The app's name is found by its key, so every task's appKey must be among APPS; reading the
    // name would throw otherwise. Type, stage and action are put into the reader's language, while
    // the title is sent as it stands.
    return this.tasksOf(me).map(({ id, appKey, typeName, title, stage, actionLabel }) => ({
      id: `app_task:${id}`,
      objectType: 'app_task',
      objectId: id,
      templateKey: 'app_task_pending',
      params: {
        appName: APPS.find(({ key }) => key === appKey)!.name,
        title,
        typeName: say(typeName),
        stage: say(stage),
        actionLabel: say(actionLabel),
      },
      conversationId: null,
      messageId: null,
      createdAt: minutesAgo(90),
    }));
  }

  /** Where the pages are reached from wherever the site is. */
  private async originOfPages(siteOrigin: string): Promise<string> {
    // Nothing is awaited between this check and the assignment, so when the list asks for all apps
    // at once, they share one server. Port 0 lets the system choose a free one.
    if (!this.pages) {
      this.pages = serverFor((request, response) => this.answerPage(request, response));
      this.pages.listen(0);
    }
    if (!this.pages.listening) await once(this.pages, 'listening');
    // Keeps the host by which the site was reached and changes only the port, so the pages also
    // open from another device that reaches the site by its name in the network.
    return `http://${new URL(siteOrigin).hostname}:${(this.pages.address() as AddressInfo).port}`;
  }

  private async answerPage(request: IncomingMessage, response: ServerResponse) {
    const { pathname, searchParams } = urlOf(request);
    // The path starts with a slash, so the first part is empty: '/key/approve' gives 'key' and
    // 'approve', and '/key/' an empty action, which shows the page.
    const [, key, action] = pathname.split('/');
    const app = APPS.find((one) => one.key === key);
    if (!app) return response.writeHead(404).end();
    if (action === 'approve') {
      const { token, route } = JSON.parse(String(await readBytes(request)));
      const owner = this.site.enterprise.people.find(({ id }) => id === this.tokens.get(token));
      // The page knows its task by the route alone. It is looked for among the tasks still waiting
      // for the token's owner, so a route of somebody else's task finds nothing.
      const task = owner && this.tasksOf(owner).find((one) => one.route === route);
      // Only noted here. The task stays in waiting until the site's refresh finds it in done.
      if (task) this.done.add(task);
      // An unknown token and a route without a task both give 403.
      return response.writeHead(task ? 204 : 403).end();
    }
    const locale = searchParams.get('vl_locale');
    // Any language but 'en' gets the Chinese words, a missing one too.
    const tell: Tell = (chinese, english) => (locale === 'en' ? english : chinese);
    const page = appPage(app.name, searchParams.get('vl_route') ?? '', tell);
    response.writeHead(200, { 'Content-Type': 'text/html; charset=utf-8' });
    // Traditional characters are made from the finished Chinese page as a whole, so appPage needs
    // only the two languages.
    response.end(locale === 'zh-Hant' ? traditional(page) : page);
  }

  close() {
    // A server that closes waits for its open connections, and browsers keep theirs open for a
    // while, so they are ended here. If no page was ever asked for, there is nothing to close.
    this.pages?.closeAllConnections();
    this.pages?.close();
  }
}
