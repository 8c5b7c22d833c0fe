import type { Page } from '@playwright/test';
import { PASSWORD, sampleId } from '../local-site/company';
import type { Person } from '../local-site/enterprise';
import { Schedules } from '../local-site/schedule/schedules';
import type { RunningSite } from '../local-site/server';
import { TaskRequests } from '../local-site/tasks/task-requests';
import { Tasks } from '../local-site/tasks/tasks';
import { button, expect, loseAnswer, test, text } from './fixtures';

/** Presses twice, as the site does the first time what it is asked for, and its answer is lost with the line. */
async function pressTwice(page: Page, name: string | RegExp, address: RegExp, between = async () => {}) {
  await loseAnswer(page, address);
  const press = () => button(page, name).last().click();
  await press();
  await expect(page.getByText('网络连接失败，请检查网络后重试').locator('visible=true').first()).toBeVisible();
  await between();
  await page.context().setOffline(false);
  await press();
}

function entryOf(person: Person, site: RunningSite) {
  const at = (hour: number) => new Date(Date.now() + hour * 3_600_000).toISOString();
  const times = { startAt: at(25), endAt: at(26), allDay: false };
  return site.of(Schedules).create(person, { title: '牙医', ...times, actionId: 'a' });
}

test('what the site has done without an answer is no failure at the second press', async ({
  openAs,
  personNamed,
  site,
}) => {
  const lin = personNamed('lin');
  const entry = entryOf(lin, site);
  const page = await openAs('lin', `/schedules/${entry.id}/edit`);
  await page.getByLabel('地点').fill('国贸');
  await pressTwice(page, '保存', /\/schedules\/[^/]+$/);
  await expect(text(page, '日程已更新')).toBeVisible();

  await page.goto(`/schedules/${entry.id}`);
  await expect(text(page, '国贸')).toBeVisible();
  await button(page, '删除日程').click();
  await pressTwice(page, '删除日程', /\/cancel$/);
  await expect(text(page, '日程已删除')).toBeVisible();

  await page.goto(`/chat/${site.talks.between(lin, personNamed('wei')).id}`);
  await button(page, '查看详情').click();
  await button(page, '拒绝').click();
  await page.getByPlaceholder('拒绝原因（必填）').fill('这周在出差');
  await pressTwice(page, '提交', /\/requests\/[^/]+\/actions$/);
  await expect(text(page, '已拒绝').first()).toBeVisible();
  await expect(page.getByPlaceholder('拒绝原因（必填）')).toBeHidden();

  const wei = await openAs('wei', `/objects/approval/${sampleId('approval', '采购演示用平板电脑')}`);
  await button(wei, '拒绝').click();
  await wei.getByLabel('拒绝理由').fill('预算用完了');
  await pressTwice(wei, '确认拒绝', /\/approvals\/[^/]+\/actions$/);
  await expect(wei.getByLabel('拒绝理由')).toBeHidden();
  await expect(text(wei, '已拒绝').first()).toBeVisible();
});

test('words that are corrected after a lost answer take the place of the first, or learn that those have gone out', async ({
  openAs,
  personNamed,
  site,
}) => {
  const lin = personNamed('lin');
  const entry = entryOf(lin, site);
  const page = await openAs('lin', `/schedules/${entry.id}/edit`);
  const place = page.getByLabel('地点');
  await place.fill('国贸');
  await pressTwice(page, '保存', /\/schedules\/[^/]+$/, () => place.fill('国贸三期'));
  await expect(text(page, '日程已更新')).toBeVisible();
  expect(site.of(Schedules).get(lin, entry.id).location).toBe('国贸三期');

  const task = site
    .of(Tasks)
    .of(lin)
    .find(({ allowedActions }) => allowedActions.includes('edit_core_fields'))!;
  await page.goto(`/tasks/${task.id}`);
  await button(page, '编辑').click();
  const title = page.getByLabel('任务标题');
  await title.fill('首页文案');
  await pressTwice(page, '保存', /\/tasks\/[^/]+\/actions$/, () => title.fill('首页的文案'));
  await expect(text(page, '已保存')).toBeVisible();
  expect(site.of(Tasks).get(lin, task.id).title).toBe('首页的文案');

  await page.goto(`/chat/${site.talks.between(lin, personNamed('wei')).id}`);
  await button(page, '拒绝').click();
  const reason = page.getByLabel('原因');
  await reason.fill('这周在出差');
  await pressTwice(page, '确认', /\/cards\/action$/, () => reason.fill('这周在上海'));
  await expect(text(page, '之前填写的内容已经提交：这周在出差')).toBeVisible();
});

test('a second try makes no second group, space or chat, whatever was changed before it', async ({
  openAs,
  personNamed,
  site,
}) => {
  const lin = personNamed('lin');
  const page = await openAs('lin', '/chat/new-group');
  const colleague = (name: string) => page.getByRole('checkbox', { name: new RegExp(name) });
  await colleague('陈志远').click();
  await colleague('韦嘉敏').click();
  const known = site.talks.of(lin.id);
  const begun = (type: string) =>
    site.talks
      .of(lin.id)
      .filter((talk) => talk.type === type && !known.includes(talk) && !talk.dissolvedAt)
      .map((talk) => [
        talk.title,
        site.talks
          .membersOf(talk)
          .map(({ name }) => name)
          .join('、'),
      ]);
  await pressTwice(page, '创建群聊', /\/groups$/, async () => {
    await page.getByLabel('群聊主题').fill('下午茶');
    await colleague('韦嘉敏').click();
    await colleague('宋雨桐').click();
  });
  await expect(text(page, '3 名成员 · 1 人在线')).toBeVisible();
  expect(begun('group')).toEqual([['下午茶', '林晓雯、陈志远、宋雨桐']]);

  await page.goto('/project/new');
  await page.getByLabel('空间名称').fill('年度审计');
  await pressTwice(page, '创建', /\/projects$/, async () => {
    await page.getByLabel('空间名称').fill('年度复盘');
    await page.getByRole('switch').click();
    await button(page, /空间负责人/).click();
    await button(page, /陈志远/).click();
  });
  await expect(text(page, '年度复盘').first()).toBeVisible();
  expect(begun('project')).toEqual([['年度复盘', '林晓雯、陈志远']]);

  await page.goto('/chat/new-work');
  await page.getByRole('textbox').fill('写一份周报');
  await pressTwice(page, '发送', /\/conversations\/work$/);
  await expect(page).not.toHaveURL(/new-work/);
  expect(begun('work')).toHaveLength(1);
});

test('what a browser sends again by itself, as the answer was cut off, is done once', async ({
  openAs,
  personNamed,
  site,
}) => {
  const page = await openAs('lin', '/project/new');
  await page.getByLabel('空间名称').fill('年度审计');
  site.controls.answerNext({ path: '/projects', method: 'POST', cut: 'after' });
  await button(page, '创建').click();
  await expect(page).not.toHaveURL(/project\/new/);
  const made = site.talks.of(personNamed('lin').id).filter(({ title }) => title === '年度审计');
  expect(made).toHaveLength(1);
});

test('a second try makes no second entry, task or request, whatever was changed before it', async ({
  openAs,
  personNamed,
  site,
}) => {
  const lin = personNamed('lin');
  const page = await openAs('lin', '/schedules/new');
  const entries = () =>
    site
      .of(Schedules)
      .of(lin.id)
      .filter(({ title, status }) => title.startsWith('牙医') && status === 'active')
      .map(({ title, recurrence }) => [title, recurrence?.freq]);
  const title = page.getByLabel('标题');
  await title.fill('牙医');
  await pressTwice(page, '创建', /\/schedules$/, () => title.fill('牙医复诊'));
  await expect(text(page, '日程已创建')).toBeVisible();
  expect(entries()).toEqual([['牙医复诊', undefined]]);

  await page.goto('/tasks/new');
  const task = page.getByLabel('任务标题');
  await task.fill('订花');
  await pressTwice(page, '创建', /\/tasks$/, () => task.fill('订花和蛋糕'));
  await expect(text(page, '任务已创建')).toBeVisible();
  const tasks = site.of(Tasks).of(lin);
  expect(tasks.map(({ title }) => title).filter((title) => title.startsWith('订花'))).toEqual(['订花和蛋糕']);

  await page.goto('/tasks/new');
  await task.fill('借音箱');
  await button(page, /^负责人/).click();
  await button(page, /陈志远/).click();
  await pressTwice(page, '发送任务请求', /\/tasks\/requests$/, () => task.fill('借音箱和话筒'));
  await expect(text(page, '任务请求已发送，等待负责人接受')).toBeVisible();
  const requests = site.of(TaskRequests).of(personNamed('chen'));
  expect(requests.filter(({ title }) => title.startsWith('借音箱')).map(({ status }) => status)).toEqual([
    'withdrawn',
    'pending_assignee',
  ]);
});

test('what comes to nothing a second time is done with the first, and a file is handed over once', async ({
  openAs,
  personNamed,
  site,
}) => {
  const chen = personNamed('chen');
  const page = await openAs('chen', `/chat/${site.talks.called('新品发布会').id}`);
  await button(page, '预览 主视觉终稿.jpg').click();
  await button(page, '更多操作').click();
  await button(page, '转发').click();
  const { messages } = site.talks.between(chen, personNamed('song'));
  const before = messages.length;
  await button(page, /^转发给 宋雨桐/).click();
  await pressTwice(page, '转发', /\/forward$/);
  await expect(text(page, '已转发给 宋雨桐')).toBeVisible();
  expect(messages).toHaveLength(before + 1);

  const lin = await openAs('lin', '/chats');
  await button(lin, '更早的工作对话').click();
  await button(lin, '管理').click();
  await lin.getByRole('checkbox', { name: '全选' }).click();
  await button(lin, '删除 4 个').click();
  await pressTwice(lin, '确认删除', /\/conversations\/delete$/, () => button(lin, '删除 4 个').click());
  await expect(text(lin, '已删除 4 个工作对话')).toBeVisible();

  await lin.goto('/settings/security');
  await lin.getByLabel('当前密码').fill(PASSWORD);
  await lin.getByLabel('新密码', { exact: true }).fill('a-new-password-1');
  await lin.getByLabel('确认新密码').fill('a-new-password-1');
  await loseAnswer(lin, /\/password$/);
  await button(lin, '确认修改').click();
  // The site ends the sign-in with the change, which the app may hear before it misses the answer.
  const told = lin.getByText(/网络连接失败|密码已修改/).locator('visible=true');
  await expect(told.first()).toBeVisible();
  await lin.context().setOffline(false);
  // The page may close at any moment, as the app hears that it is signed out.
  await button(lin, '确认修改')
    .click({ timeout: 1000 })
    .catch(() => {});
  await expect(text(lin, '密码已修改，请重新登录')).toBeVisible();
});
