/** The pages that come up from below, by the names of their files. */
const MODAL_ROUTES = [
  'objects/[type]/[id]',
  'reminders',
  'chat/new',
  'chat/new-group',
  'chat/new-direct',
  'chat/[id]/history',
  'schedules/add',
  'schedules/new',
  'schedules/[id]/edit',
  'tasks/new',
  'project/new',
  'project/[id]/new-task',
  'meetings/new',
  'meetings/[id]/minutes-edit',
];

/** Those that stand outside the signed-in screens. */
const OUTER_MODAL_ROUTES = ['connect', 'servers', 'legal/[doc]'];

/** A route's name may begin with its groups. */
const withoutGroups = (name: string): string => name.replace(/^(\([^/]+\)\/)+/, '');

/** Whether a route is a page above another one, on which nothing else should float. */
export const isModalRoute = (name: string | undefined): boolean =>
  name !== undefined && (OUTER_MODAL_ROUTES.includes(name) || MODAL_ROUTES.includes(withoutGroups(name)));
