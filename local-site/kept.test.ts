import type { DraftDto } from '@/contracts/cards';
import { Talks } from './chats/talks';
import * as families from './families';
import { InProcessSite } from './in-process';
import { bringBack, stateOf } from './kept';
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
