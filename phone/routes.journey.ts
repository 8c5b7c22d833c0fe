import { readdirSync } from 'node:fs';
import { expect } from '@playwright/test';
import { sampleId } from '../local-site/company';
import { test } from './fixtures';
import { idleStops } from './hearing';
import type { Phone } from './phone';

/** These show only when somebody has to pass them, or once a call is over. Other journeys lead there. */
const LATER = ['/', '/ai-notice', '/calls/[id]/transcript', '/login', '/privacy', '/server', '/suspended'];

const task = sampleId('task', '准备季度产品评审');
const weekly = sampleId('meeting', '产品部周会');

/** Nobody shares anything in the example. */
const LEADS_ON: Record<string, string> = { '/meetings/[id]/share': `/meetings/${sampleId('meeting', '接口联调')}` };

/** An example for every route that names something. */
const EXAMPLES: Record<string, string> = {
  '/app-tasks/[id]': sampleId('app_task', '宋雨桐的年假申请'),
  '/apps/[key]': 'hr',
  '/calls/[id]': 'x',
  '/chat/[id]': sampleId('conversation', '新品发布会'),
  '/files/[id]': sampleId('file', '发布会演示流程.pdf'),
  '/legal/[doc]': 'privacy',
  '/meetings/[id]': sampleId('meeting', '接口联调'),
  '/meetings/[id]/minutes': weekly,
  '/meetings/[id]/minutes-edit': sampleId('meeting', '客户访谈复盘'),
  '/meetings/[id]/task-drafts': weekly,
  '/objects/[type]/[id]': 'task',
  '/project/[id]': sampleId('project', '官网改版'),
  '/schedules/[id]': sampleId('schedule', sampleId('approval', '出差 上海')),
  '/tasks/[id]': task,
  '/tasks/requests/[id]': sampleId('task_request', '确认发布会演示流程'),
};

const routes = readdirSync('src/app', { recursive: true })
  .map(String)
  .filter((file) => /^[^+]+\.tsx$/.test(file) && !file.endsWith('_layout.tsx'))
  .map((file) => `/${file.replace(/\.tsx$/, '').replace(/\([a-z]+\)\/|\/?index$/g, '')}`);

/** The address of a route, with the example that fits most of it. */
function pathOf(route: string): string {
  const known = Object.keys(EXAMPLES).filter((one) => route.startsWith(one));
  const longest = known.sort((a, b) => b.length - a.length)[0];
  if (route.includes('[') && !longest) throw new Error(`No example for ${route}`);
  return route.replace(/\[\w+\]/, EXAMPLES[longest!]!).replace('[id]', task);
}

type Router = { navigate: (path: string) => void };
type Store = { getRouteInfo: () => { pathname: string } };

/** A screen may have opened another app, behind which this one shows nothing. */
async function comeBack(phone: Phone) {
  if (phone.system.state === 'active') return;
  phone.system.go('active');
  await phone.rests();
}

/** Opens a screen as code of the app does, and returns where that leads. */
async function open(phone: Phone, path: string) {
  await comeBack(phone);
  phone.module<{ router: Router }>('exports.router = {').router.navigate(path);
  await phone.rests();
  return phone.module<{ store: Store }>('exports.store = {').store.getRouteInfo().pathname;
}

test('every screen opens, and says what is on it', async ({ startAs }) => {
  const phone = startAs('lin');
  await phone.rests();
  for (const route of routes.filter((one) => !LATER.includes(one))) {
    const path = pathOf(route);
    expect(await open(phone, path), route).toBe(LEADS_ON[route] ?? path);
    expect(phone.person.reads(), route).not.toMatch(/不存在|加载失败|系统繁忙/);
    expect(idleStops(phone.views), route).toEqual([]);
  }
});
