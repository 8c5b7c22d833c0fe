import { setTimeout as wait } from 'node:timers/promises';
import type { CallJoinDto } from '@/contracts/calls';
import type { DraftDto } from '@/contracts/cards';
import type { MeetingDto } from '@/contracts/meetings';
import { Talks } from './chats/talks';
import * as families from './families';
import { InProcessSite } from './in-process';
import { bringBack, stateOf } from './kept';
import { Meetings } from './meetings/meetings';
import { Minutes } from './meetings/minutes';
import type { Family } from './site';

function begin() {
  const site = new InProcessSite();
  for (const one of Object.values<Family>(families)) site.of(one);
  return site;
}

const LISTS =
  'conversations conversations/assistant tasks tasks/requests schedules projects files intents/pending settings/memory work/reminders employees/avatars';

test('a site that starts again has all that was made there, and goes on with it', async () => {
  jest.useFakeTimers({ doNotFake: ['performance'] });
  const before = begin();
  const lin = before.enterprise.named('lin');
  const talk = before.of(Talks).withAssistant(lin);
  const say = (site: InProcessSite, text: string) =>
    site.ask(site.enterprise.named('lin'), 'POST', `/conversations/${talk.id}/messages`, { text });
  before.ask(lin, 'POST', '/projects', { name: '年度审计' });
  const times = { plannedStartAt: '2027-03-01T01:00:00Z', plannedEndAt: '2027-03-02T01:00:00Z' };
  const task = { title: '订场地', priority: 'medium', ...times, actionId: 'a' };
  before.ask(lin, 'POST', '/tasks', task);
  say(before, '周五前提醒我交周报');
  await jest.advanceTimersByTimeAsync(30_000);
  const { draftId } = talk.messages.at(-1)!.content;
  say(before, '准备发布会的材料');
  await jest.advanceTimersByTimeAsync(5000);
  const { planId } = (talk.messages.at(-1)!.content.plans as { planId: string }[])[0]!;
  say(before, '项目进展如何？');
  await jest.advanceTimersByTimeAsync(1000);

  const state = stateOf(before);
  await before.close();
  const after = begin();
  bringBack(after, state);
  const me = after.enterprise.named('lin');
  // A device whose answer was lost tries once more.
  after.ask(me, 'POST', '/tasks', task);
  for (const list of LISTS.split(' '))
    expect([list, after.ask(me, 'GET', `/${list}`)]).toEqual([list, before.ask(lin, 'GET', `/${list}`)]);

  expect(after.ask(me, 'GET', `/plans/${planId}`)).toMatchObject({ status: 'cancelled' });
  // Whoever was writing has stopped, and a card still belongs to whom it was made for.
  const { messages } = after.of(Talks).get(talk.id, me.id);
  expect(messages.map(({ generation }) => generation?.status)).not.toContain('streaming');
  after.ask(me, 'POST', '/intents/confirm', { draftId, actionId: 'a' });
  expect(after.ask(me, 'GET', `/intents/drafts/${draftId}`) as DraftDto).toMatchObject({ status: 'confirmed' });
  say(after, '谢谢');
  await jest.advanceTimersByTimeAsync(30_000);
  expect(messages.map(({ seq }) => seq)).toEqual(messages.map((_, index) => index + 1));
  expect(after.of(Talks).get(talk.id, me.id).messages.at(-1)?.content.text).toMatch(/^不客气/);
  await after.close();
});

test('what was under way comes to an end, and leaves behind what it had', async () => {
  jest.useFakeTimers({ doNotFake: ['performance'] });
  const before = begin();
  before.of(Minutes).paceMs = 1;
  const lin = before.enterprise.named('lin');
  const group = before
    .of(Talks)
    .listed(lin.id)
    .find(({ type }) => type === 'group')!;
  const ask = (site: InProcessSite, method: string, address: string, body?: object) =>
    site.ask(site.enterprise.named('lin'), method, address, body);
  const { call } = ask(before, 'POST', '/calls/group', { conversationId: group.id }) as CallJoinDto;
  await jest.advanceTimersByTimeAsync(9000);
  const held = before
    .of(Meetings)
    .of(lin)
    .find(({ hostId, status }) => hostId === lin.id && status === 'scheduled')!;
  before.of(Minutes).hear(held.id, 'lin', '我来整理问答，周五发出。');
  const talk = before.of(Talks).withAssistant(lin);
  ask(before, 'POST', `/conversations/${talk.id}/messages`, { text: '给陈志远发邮件：材料准备好了' });
  await jest.advanceTimersByTimeAsync(1000);
  const { draftId } = talk.messages.at(-1)!.content;
  void ask(before, 'POST', '/intents/confirm', { draftId, actionId: 'a' });
  ask(before, 'POST', `/meetings/${held.id}/recording/finish`);

  const state = stateOf(before);
  await before.close();
  await jest.advanceTimersByTimeAsync(3_600_000);
  const after = begin();
  after.of(Minutes).paceMs = 1;
  bringBack(after, state);
  while (after.of(Meetings).meetings.some(({ minutesGenStatus }) => /pending|generating/.test(minutesGenStatus)))
    await wait(1);
  await jest.advanceTimersByTimeAsync(10_000);
  const ended = { status: 'ended', durationSeconds: 0, followUpStatus: 'done' };
  expect(ask(after, 'GET', `/calls/${call.id}/transcript`)).toMatchObject({ call: ended, segments: [{}, {}] });
  expect(after.of(Talks).get(group.id, lin.id).messages.at(-1)!.content).toMatchObject({ status: 'ended' });
  expect((ask(after, 'GET', `/meetings/${held.id}`) as MeetingDto).minutesGenStatus).toBe('done');
  expect((ask(after, 'GET', `/intents/drafts/${draftId}`) as DraftDto).status).toBe('draft');
  await after.close();
});
