import { CallDto } from '@/contracts/calls';
import { SERVER_EVENTS } from '@/contracts/realtime.fixture';
import { callBlocker, isIncomingFor, yieldsTo } from './call-rules';

const ringing = (id: string, from: string, to: string, createdAt: string) =>
  ({
    id,
    mode: 'direct',
    status: 'ringing',
    createdAt,
    caller: { employeeId: from, name: from },
    callee: { employeeId: to, name: to },
  }) as CallDto;

test.each([
  ['one was first', '2027-01-01T08:00:00.000Z', '2027-01-01T08:00:00.001Z'],
  ['both began at once', '2027-01-01T08:00:00.000Z', '2027-01-01T08:00:00.000Z'],
])('of two calls that cross exactly one gives way when %s', (_, first, second) => {
  const [mine, theirs] = [ringing('1', 'lin', 'chen', first), ringing('2', 'chen', 'lin', second)];
  expect([yieldsTo(mine, theirs), yieldsTo(theirs, mine)]).toEqual([false, true]);
  expect(yieldsTo(theirs, ringing('1', 'wei', 'chen', first))).toBe(false);
});

test('the first obstacle to a call is the one that is told, and what is unknown is none', () => {
  const all = { rtc: false, counterpartActive: false, phoneCall: true, meetingCall: true, recording: true };
  const told = [
    callBlocker(all),
    callBlocker({ ...all, rtc: undefined }),
    callBlocker({ ...all, rtc: true, counterpartActive: undefined }),
    callBlocker({ phoneCall: false, meetingCall: true, recording: true }),
    callBlocker({ phoneCall: false, meetingCall: false, recording: true }),
    callBlocker({ phoneCall: false, meetingCall: false }),
  ];
  expect(told).toEqual([
    '本站点未开通语音通话',
    '该同事已停用',
    '你正在通话中',
    '你正在会议中，请先离开会议',
    '正在录音，无法发起通话',
    null,
  ]);
});

test('a call rings whatever else a newer site says of it', () => {
  const { call } = SERVER_EVENTS['call.updated'];
  const newer = CallDto.parse({ ...call, status: 'ringing', transcriptStatus: 'checked', followUpStatus: 'queued' });
  expect(isIncomingFor(newer, call.callee!.employeeId)).toBe(true);
});
