import { sampleId } from '../local-site/company';
import { Meetings } from '../local-site/meetings/meetings';
import { Minutes } from '../local-site/meetings/minutes';
import { Schedules } from '../local-site/schedule/schedules';
import { button, expect, test, text } from './fixtures';

const inHours = (hours: number) => new Date(Date.now() + hours * 3_600_000).toISOString();

test('a whole series gets a new title, and each of its days keeps its own place', async ({
  openAs,
  personNamed,
  site,
}) => {
  const lin = personNamed('lin');
  const calendar = site.of(Schedules);
  const plan = { title: '晨会', location: '三楼', startAt: inHours(24), endAt: inHours(25), allDay: false };
  calendar.create(lin, { ...plan, recurrence: { freq: 'daily', count: 3 }, actionId: 'a' });
  const days = () => calendar.of(lin.id).filter(({ title }) => title.includes('晨会'));
  const [first, second] = days();
  const change = { actionId: 'b', expectedRevision: second!.revision, scope: 'this', location: '五楼' } as const;
  calendar.update(lin, second!.id, change);

  const page = await openAs('lin', `/schedules/${first!.id}/edit`);
  await page.getByLabel('标题').fill('产品晨会');
  await page.getByRole('radio', { name: '全部' }).click();
  await button(page, '保存').click();
  await expect(text(page, '日程已更新')).toBeVisible();
  expect(days().map(({ title, location }) => title + location)).toEqual([
    '产品晨会三楼',
    '产品晨会五楼',
    '产品晨会三楼',
  ]);
});

test('a meeting that was moved unseen is answered once its new time shows, whoever else answers', async ({
  openAs,
  personNamed,
  site,
}) => {
  const [chen, lin, wei] = [personNamed('chen'), personNamed('lin'), personNamed('wei')];
  const meetings = site.of(Meetings);
  const meeting = meetings.create(chen, [lin, wei], { title: '复盘', startAt: inHours(24), endAt: inHours(25) });
  site.talks.showObject(chen, wei, { objectType: 'meeting', objectId: meeting.id, title: '复盘', at: meeting.startAt });
  const stateOf = (place: number) => meeting.participants[place]!.status;
  const page = await openAs('lin', `/meetings/${meeting.id}`);
  const card = await openAs('wei', `/chat/${site.talks.between(chen, wei).id}`);
  await expect(button(page, '确认参加')).toBeVisible();
  await expect(button(card, '接受邀请')).toBeVisible();
  // Neither hears of anything more.
  site.controls.refuseSockets(true);
  meetings.change(meeting, { startAt: inHours(32), endAt: inHours(33) });
  const refusal = '内容已被其他人修改，请查看最新内容后重试';
  for (const [one, accept] of [
    [page, '确认参加'],
    [card, '接受邀请'],
  ] as const) {
    await button(one, accept).click();
    await expect(text(one, refusal)).toBeVisible();
  }
  expect([stateOf(0), stateOf(1)]).toEqual(['pending', 'pending']);
  await button(page, '确认参加').click();
  await expect.poll(() => stateOf(0)).toBe('accepted');
  await button(card, '接受邀请').click();
  await expect.poll(() => stateOf(1)).toBe('accepted');
});

test('minutes are neither written while the assistant does, nor replaced unseen', async ({
  openAs,
  personNamed,
  site,
}) => {
  const minutes = site.of(Minutes);
  const id = sampleId('meeting', '客户访谈复盘');
  const token = site.enterprise.signIn(personNamed('lin'));
  const save = (summary: string) =>
    fetch(`${site.origin}/api/v1/meetings/${id}/minutes`, {
      method: 'POST',
      headers: { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' },
      body: JSON.stringify({ content: { summary } }),
    });
  await save('');
  const page = await openAs('lin', `/meetings/${id}`);
  await button(page, '会议纪要').click();
  await expect(text(page, '还没有纪要草稿')).toBeVisible();
  site.controls.refuseSockets(true);
  await save('平板上写的');
  await button(page, '生成纪要草稿').click();
  await expect(text(page, '重新生成会覆盖当前的纪要草稿。')).toBeVisible();
  minutes.paceMs = 4000;
  await button(page, '确认').click();
  await page.goBack();
  await button(page, '会议纪要').click();
  await expect(text(page, '平板上写的')).toBeVisible();
  await expect(button(page, '编辑纪要')).toBeHidden();
  await expect(text(page, '已生成纪要草稿')).toBeVisible();
  await expect(button(page, '编辑纪要')).toBeVisible();
});
