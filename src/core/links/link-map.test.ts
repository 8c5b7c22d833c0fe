import { BAKED_SERVERS } from '@/core/site/site-store';
import { callIdOf, type LinkTarget, routeOf, targetOf } from './link-map';

const [hk, cn] = BAKED_SERVERS as [(typeof BAKED_SERVERS)[0], (typeof BAKED_SERVERS)[0]];
const site = { ...hk, apiUrl: 'https://api.hk.example:8443' };
const webOnly: LinkTarget = { kind: 'web-only' };
const web = (url: string): LinkTarget => ({ kind: 'web', url });

const ID = '7e57ab1e-0000-4000-8000-00000000beef';

/** A link, what it means, and the route that a system link to it leads to. */
const LINKS: [string, LinkTarget, string | null][] = [
  ['/chat?c=1&m=2', { kind: 'conversation', id: '1', messageId: '2' }, '/chat/1?m=2'],
  ['/chat?c=1&m=', { kind: 'conversation', id: '1' }, '/chat/1'],
  ['/chat?c=', webOnly, null],
  ['/meetings/7/', { kind: 'meeting', id: '7' }, '/meetings/7'],
  ['/meetings?focus=7', { kind: 'meeting', id: '7' }, '/meetings/7'],
  ['/meetings/7/minutes', webOnly, null],
  ['/work/schedule?focus=7', { kind: 'schedule', id: '7' }, '/schedules/7'],
  ['/work/tasks?focus=7&tab=mine', { kind: 'task', id: '7' }, '/tasks/7'],
  ['/work/tasks?focus=7&tab=requests', { kind: 'taskRequest', id: '7' }, '/tasks/requests/7'],
  ['/files/preview?id=7', { kind: 'file', id: '7' }, '/files/7'],
  ['/files/preview?id=7&source=mail', webOnly, null],
  ['/approvals?focus=7', { kind: 'approval', id: '7' }, '/objects/approval/7'],
  ['/approvals', webOnly, null],
  ['/work?reminders=1', { kind: 'reminders' }, '/reminders'],
  ['/work?reminders=', webOnly, null],
  ['/projects', { kind: 'projects' }, '/projects'],
  ['/projects/7?focus=2&tab=settings', { kind: 'project', id: '7', messageId: '2' }, '/project/7?focus=2'],
  [
    '/projects/7?focus=2&tab=plan&task=3',
    { kind: 'project', id: '7', messageId: '2', page: 'plan', taskId: '3' },
    '/project/7/plan',
  ],
  ['/apps/caf%C3%A9?r=%2Fa%3Fb', { kind: 'app', key: 'café', route: '/a?b' }, '/apps/caf%C3%A9?r=%2Fa%3Fb'],
  ['/apps/50%?r=/', { kind: 'app', key: '50%', route: '/' }, '/apps/50%25'],
  ['/apps/authorize', webOnly, null],
  ['/settings', webOnly, null],
  // Both addresses of the site are its own; another port or scheme is somebody else's.
  [`${site.apiUrl}/apps/crm`, { kind: 'app', key: 'crm' }, '/apps/crm'],
  ['https://api.hk.example/apps/crm', web('https://api.hk.example/apps/crm'), null],
  ['https://elsewhere.example/a', web('https://elsewhere.example/a'), null],
  // Elsewhere the same paths are common words; only an id of the site's form tells that the site has another address.
  ['https://elsewhere.example/projects/glove/', web('https://elsewhere.example/projects/glove/'), null],
  ['https://elsewhere.example/projects', web('https://elsewhere.example/projects'), null],
  ['https://elsewhere.example/apps/crm', web('https://elsewhere.example/apps/crm'), null],
  [`https://elsewhere.example/chat?c=${ID}`, { kind: 'conversation', id: ID }, `/chat/${ID}`],
  ['https://', web(site.webUrl), null],
  // Other sites have the same paths, and their ids mean nothing here.
  [`${cn.webUrl}/chat?c=1`, { kind: 'other-server', url: `${cn.webUrl}/chat?c=1`, server: cn }, null],
];

test.each(LINKS)('%s', (link, target, route) => {
  expect(targetOf(link, site)).toEqual(target);
  expect(routeOf(target)).toBe(route);
});

test.each([
  ['/chat?c=1&call=a%2Fb&x=1', 'a/b'],
  ['/chat?call=7#end', '7'],
  ['/chat?recall=7', null],
  ['/chat?call=', null],
  ['/chat?call=%E0', null],
  [null, null],
])('%s leads to the call %s', (href, id) => {
  expect(callIdOf(href)).toBe(id);
});
