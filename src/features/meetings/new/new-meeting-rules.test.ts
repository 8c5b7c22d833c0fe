import { EMPTY_RECURRENCE } from '@/features/work/repetition/recurrence';
import {
  chosenProvider,
  createdMessage,
  type NewMeetingValues,
  newMeetingBody,
  newMeetingProblem,
  providerOptions,
} from './new-meeting-rules';

const [nine, ten] = [new Date(2026, 5, 3, 9), new Date(2026, 5, 3, 10)];

const values = (given: Partial<NewMeetingValues> = {}): NewMeetingValues => ({
  title: ' 周会 ',
  agenda: '',
  times: { start: nine, end: ten },
  mode: 'offline',
  provider: 'velmora',
  meetingUrl: 'meet.example.com',
  location: ' 三楼 ',
  participantIds: ['b', 'a'],
  recurrence: EMPTY_RECURRENCE,
  ...given,
});
const weekly = { ...EMPTY_RECURRENCE, freq: 'weekly' } as const;

test('where a meeting can be held depends on the site and the accounts; a choice holds while it is offered', () => {
  const accounts = [
    { provider: 'zoom', connected: true },
    { provider: 'tencent_meeting', connected: false },
  ] as const;
  expect(providerOptions(true, accounts)).toEqual(['velmora', 'zoom', 'link']);
  expect(providerOptions(undefined)).toEqual(['link']);
  expect(chosenProvider('zoom', ['velmora', 'zoom', 'link'])).toBe('zoom');
  expect(chosenProvider('zoom', ['velmora', 'link'])).toBe('velmora');
});

test.each<[Partial<NewMeetingValues>, string | null]>([
  [{}, null],
  [{ title: '  ', times: { start: ten, end: nine } }, 'title'],
  [{ times: { start: nine, end: nine } }, 'time'],
  [{ mode: 'online', provider: 'link', meetingUrl: ' ', agenda: 'x'.repeat(5000) }, 'link'],
  [{ participantIds: Array(101).fill('a') }, 'people'],
  [{ title: 'x'.repeat(61) }, 'length'],
  [{ location: 'x'.repeat(201) }, 'length'],
  [{ mode: 'online', location: 'x'.repeat(201), meetingUrl: 'x'.repeat(501) }, null],
])('%j has the problem %s', (given, problem) => {
  expect(newMeetingProblem(values(given))).toBe(problem);
});

test('each way of meeting sends what belongs to it', () => {
  const common = {
    title: '周会',
    agenda: '',
    startAt: nine.toISOString(),
    endAt: ten.toISOString(),
    participantIds: ['b', 'a'],
  };
  const recurrence = { freq: 'weekly' };
  const body = (given: Partial<NewMeetingValues>) => newMeetingBody(values({ recurrence: weekly, ...given }));
  expect(body({})).toEqual({ ...common, mode: 'offline', location: '三楼', recurrence });
  expect(body({ mode: 'online' })).toEqual({ ...common, mode: 'online', provider: 'velmora', recurrence });
  expect(body({ mode: 'online', provider: 'zoom' })).toEqual({ ...common, mode: 'online', provider: 'zoom' });
  const link = { provider: 'link', meetingUrl: 'meet.example.com' } as const;
  expect(body({ mode: 'online', ...link })).toEqual({ ...common, mode: 'online', ...link, recurrence });
});

test.each<[number | undefined, Partial<NewMeetingValues>, string]>([
  [3, { mode: 'online', provider: 'zoom' }, '已创建 {n} 场会议，邀请已发送'],
  [1, {}, '会议已创建，邀请已发送'],
  [undefined, { mode: 'online', provider: 'tencent_meeting' }, '会议已创建，会议链接已生成并发送邀请'],
  [undefined, { mode: 'online', provider: 'link' }, '会议已创建，邀请已发送'],
  [undefined, { mode: 'online' }, '会议已创建，参会人可从会议卡片进入'],
])('%s made of %j is told as %s', (created, given, message) => {
  expect(createdMessage(created, values(given))[0]).toBe(message);
});
