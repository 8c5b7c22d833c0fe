import type { Href } from 'expo-router';

type RoutePath = Extract<Href, { pathname: string }>['pathname'];
type Texts = Record<string, string | undefined>;

export type Screen<Fields> = {
  /**
   * The paths at which the site's web application shows it. Each takes from the address's query, and from the path's
   * `[part]`, what there is to show; nothing when the address means something else.
   */
  web: Record<string, (address: Texts) => Fields | undefined | false | ''>;
  /** The app's own route to it, which links of the app's scheme name. */
  route: RoutePath;
  /** The route's parameters, where they have other names than the fields. */
  params?(fields: Fields): Texts;
};

const screen = <Fields extends object>(row: Screen<Fields>) => row;
const inFocus = ({ focus }: Texts) => focus && { id: focus };

export type ProjectPage = 'tasks' | 'plan' | 'members' | 'settings';

/** Every screen that links lead to. The first row that knows an address has it. */
export const SCREENS = {
  conversation: screen<{ id: string; messageId?: string; compose?: string }>({
    web: { '/chat': ({ c, m }) => c && { id: c, messageId: m } },
    route: '/chat/[id]',
    params: ({ id, messageId, compose }) => ({ id, m: messageId, compose }),
  }),
  meeting: screen({
    web: { '/meetings/[id]': ({ id }) => id && { id }, '/meetings': inFocus },
    route: '/meetings/[id]',
  }),
  schedule: screen({ web: { '/work/schedule': inFocus }, route: '/schedules/[id]' }),
  taskRequest: screen({
    web: { '/work/tasks': (address) => address.tab === 'requests' && inFocus(address) },
    route: '/tasks/requests/[id]',
  }),
  task: screen({ web: { '/work/tasks': inFocus }, route: '/tasks/[id]' }),
  approval: screen<{ id: string }>({
    web: { '/approvals': inFocus },
    route: '/objects/[type]/[id]',
    params: ({ id }) => ({ type: 'approval', id }),
  }),
  file: screen<{ id: string; name?: string; approvalId?: string }>({
    web: { '/files/preview': ({ id, source }) => id && !source && { id } },
    route: '/files/[id]',
    params: ({ id, name, approvalId }) => ({ id, name, approval: approvalId }),
  }),
  reminders: screen({ web: { '/work': ({ reminders }) => reminders && {} }, route: '/reminders' }),
  project: screen<{ id: string; messageId?: string; compose?: string; page?: ProjectPage; taskId?: string }>({
    web: {
      '/projects/[id]': ({ id, focus, tab, task }) =>
        id && { id, messageId: focus, page: tab === 'plan' || tab === 'members' ? tab : undefined, taskId: task },
    },
    route: '/project/[id]',
    params: ({ id, messageId, compose }) => ({ id, focus: messageId, compose }),
  }),
  projects: screen({ web: { '/projects': () => ({}) }, route: '/projects' }),
  app: screen<{ key: string; route?: string | null }>({
    web: { '/apps/[key]': ({ key, r }) => key && key !== 'authorize' && { key: decoded(key), route: r } },
    route: '/apps/[key]',
    // The first page of an app needs no address.
    params: ({ key, route }) => ({ key, r: route && route !== '/' ? route : undefined }),
  }),
};

/** They lie below all other screens. */
export const TABS: RoutePath[] = ['/chats', '/schedule', '/projects', '/me'];

/** Routes that only links of the app's own scheme name, as the notification of a running call does. */
export const OWN_ROUTES: RoutePath[] = [
  '/calls/[id]',
  '/meetings/[id]/call',
  '/project/[id]/tasks',
  '/project/[id]/plan',
  '/project/[id]/members',
  '/project/[id]/settings',
  ...TABS,
];

/** The objects that have a detail sheet besides their screen, by the type that its route names. */
export const DETAIL_SCREENS = {
  task: 'task',
  task_request: 'taskRequest',
  meeting: 'meeting',
  schedule: 'schedule',
  approval: 'approval',
} satisfies Record<string, keyof typeof SCREENS>;
export type DetailType = keyof typeof DETAIL_SCREENS;

type Screens = typeof SCREENS;
type FieldsOf<Row> = Row extends Screen<infer Fields> ? Fields : never;

/** A screen and what it is to show. */
export type ScreenTarget = { [Kind in keyof Screens]: { kind: Kind } & FieldsOf<Screens[Kind]> }[keyof Screens];

function decoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
