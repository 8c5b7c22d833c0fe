import type { DraftDto } from '@/contracts/cards';
import type { DraftEditView } from '@/contracts/drafts';
import type { MeetingDto } from '@/contracts/meetings';
import type { ScheduleDto } from '@/contracts/schedules';
import { Assistant } from '../assistant/assistant';
import { Talks } from '../chats/talks';
import { InProcessSite } from '../in-process';
import { Meetings } from '../meetings/meetings';
import { Cards } from './cards';
import { defaultMailbox } from './mails';

test('a batch waits for its mails, and counts the one that is refused', async () => {
  const site = new InProcessSite();
  const cards = site.of(Cards);
  cards.mails.takesMs = 0;
  cards.mails.refusal = '收件人不存在';
  const lin = site.enterprise.named('lin');
  const mail = { to: '陈志远', subject: '场地', body: '定了', accountId: defaultMailbox(lin) };
  const talk = site.of(Talks).withAssistant(lin);
  const draftIds = ['一', '二'].map(
    (title) => cards.propose(talk, lin, { objectType: 'email', title, mail: { ...mail } }).id,
  );
  const answer = await site.ask(lin, 'POST', '/intents/confirm-batch', { draftIds, actionId: 'a' });
  expect(answer).toMatchObject({
    confirmed: 1,
    failed: 1,
    results: [{ ok: false, error: '发送失败：收件人不存在' }, { ok: true }],
  });
  expect(site.ask(lin, 'GET', `/intents/drafts/${draftIds[1]}`)).toMatchObject({ status: 'confirmed' });
});

test('what has begun while its card waited is entered nowhere, but for another time', async () => {
  jest.useFakeTimers({ now: new Date('2027-03-03T02:00:00Z') });
  const site = new InProcessSite();
  const cards = site.of(Cards);
  const [lin, chen] = (['lin', 'chen'] as const).map((name) => site.enterprise.named(name));
  const times = { startAt: '2027-03-03T15:00', endAt: '2027-03-03T16:00' };
  const values = { title: '选址', participantIds: [chen!.id], ...times };
  const { id: draftId } = cards.propose(site.of(Talks).withAssistant(lin!), lin!, {
    objectType: 'meeting',
    title: '选址',
    values,
  });
  const confirm = () => site.ask(lin!, 'POST', '/intents/confirm', { draftId, actionId: 'a' });
  const planned = () =>
    site
      .of(Meetings)
      .of(chen!)
      .filter(({ title }) => title === '选址');
  jest.setSystemTime(new Date('2027-03-03T07:01:00Z'));
  expect(confirm).toThrow('开始时间已过，请修改后再确认');
  const batch = await site.ask(lin!, 'POST', '/intents/confirm-batch', { draftIds: [draftId], actionId: 'b' });
  expect(batch).toMatchObject({ confirmed: 0, results: [{ ok: false }] });
  expect(planned()).toEqual([]);

  const edit = `/intents/drafts/${draftId}/edit`;
  const { revision } = site.ask(lin!, 'GET', edit) as DraftEditView;
  const later = { startAt: '2027-03-03T17:00', endAt: '2027-03-03T18:00' };
  site.ask(lin!, 'PUT', edit, { revision, values: { ...values, ...later } });
  confirm();
  expect(planned()).toMatchObject([{ startAt: '2027-03-03T09:00:00.000Z' }]);
  jest.useRealTimers();
});

test('a confirmed change keeps what has become of the rest meanwhile, and brings all that was added on its card', async () => {
  const site = new InProcessSite();
  site.of(Cards);
  site.of(Assistant).paceMs = 0;
  const [lin, chen, wei] = (['lin', 'chen', 'wei'] as const).map((name) => site.enterprise.named(name));
  const talk = site.of(Talks).withAssistant(lin!);
  const times = { startAt: '2031-03-03T09:00:00+08:00', endAt: '2031-03-03T10:00:00+08:00' };
  const propose = async (words: string) => {
    site.ask(lin!, 'POST', `/conversations/${talk.id}/messages`, { text: words, clientMessageId: words });
    const cardNow = () => talk.messages.findLast(({ kind }) => kind === 'card')?.content.draftId;
    const before = cardNow();
    while (cardNow() === before) await new Promise((resolve) => void setTimeout(resolve, 1));
    return `/intents/drafts/${cardNow()}`;
  };
  const confirm = (path: string) => {
    const { id: draftId, targetRevision: expectedRevision } = site.ask(lin!, 'GET', path) as DraftDto;
    site.ask(lin!, 'POST', '/intents/confirm', { draftId, expectedRevision, actionId: path });
  };

  const plan = { title: '选址', ...times, location: '三楼', participantIds: [chen!.id], actionId: 'a' };
  const { id } = site.ask(lin!, 'POST', '/meetings', plan) as MeetingDto;
  const move = await propose('把选址改到2031-03-03下午3点');
  const { revision } = site.ask(lin!, 'GET', `/meetings/${id}`) as MeetingDto;
  const change = { location: '五楼', participantIds: [chen!.id, wei!.id], expectedRevision: revision, actionId: 'b' };
  site.ask(lin!, 'PATCH', `/meetings/${id}`, change);
  expect((site.ask(lin!, 'GET', move) as DraftDto).fields).toContainEqual({ label: '地点', value: '五楼' });
  confirm(move);
  expect(site.ask(lin!, 'GET', `/meetings/${id}`)).toMatchObject({
    startAt: '2031-03-03T07:00:00.000Z',
    location: '五楼',
    participants: [{ employeeId: chen!.id }, { employeeId: wei!.id, status: 'pending' }],
  });

  const tooLate = await propose('把选址改到2031-03-03下午5点');
  site.of(Meetings).cancel(site.of(Meetings).get(lin!, id));
  expect(() => confirm(tooLate)).toThrow('会议已经结束');

  site.ask(lin!, 'POST', '/schedules', { title: '体能测试', ...times, actionId: 'c' });
  const edit = await propose('把体能测试改到2031-03-03下午4点');
  const view = site.ask(lin!, 'GET', `${edit}/edit`) as DraftEditView;
  const values = { ...view.values, location: '体育馆', description: '带水' };
  site.ask(lin!, 'PUT', `${edit}/edit`, { revision: view.revision, values });
  confirm(edit);
  const entries = site.ask(lin!, 'GET', '/schedules') as ScheduleDto[];
  expect(entries.find(({ title }) => title === '体能测试')).toMatchObject({
    startAt: '2031-03-03T08:00:00.000Z',
    location: '体育馆',
    description: '带水',
  });
});
