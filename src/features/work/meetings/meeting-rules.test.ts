import type { TranscriptSegmentDto } from '@/contracts/meeting-records';
import type { MeetingDto } from '@/contracts/meetings';
import { meeting, participant } from '@/contracts/meetings.fixture';
import { mergeTranscript } from '@/features/meetings/transcript/transcript-rows';
import {
  attendeePeople,
  canFetchProviderTranscript,
  invitationAnswer,
  pipelineBusy,
  providerName,
  recordingControls,
  rescheduleProposal,
  startedOffPlan,
  transcriptEmptyKey,
} from './meeting-rules';

const invited = (status: string) => ({ myInvitation: participant('me', { status }) });

test.each<[string, Partial<MeetingDto>, unknown]>([
  ['who has not answered', invited('pending'), 'answer'],
  ['whose objection waits for the host', invited('feedback_pending_host'), 'answer'],
  ['who is too late', { ...invited('pending'), overdue: true }, 'closed'],
  ['who has answered', invited('accepted'), null],
  ['who was asked to a meeting that runs', { ...invited('pending'), status: 'in_progress' }, null],
  ['who is the host', { ...invited('pending'), isHost: true }, null],
])('somebody %s', (_, given, answer) => {
  expect(invitationAnswer(meeting(given))).toBe(answer);
});

const hosted = (given: Partial<MeetingDto>) => meeting({ isHost: true, ...given });

test('the recorder is there while the host’s meeting runs, and afterwards only to end what was paused', () => {
  const controls = (given: Partial<MeetingDto>) => recordingControls(hosted(given));
  expect(controls({ status: 'in_progress' })).toBe('live');
  expect(controls({ status: 'in_progress', mode: 'online' })).toBeNull();
  expect(controls({ status: 'completed', recordingStatus: 'paused' })).toBe('ended');
  expect(controls({ status: 'completed', recordingStatus: 'stopped' })).toBeNull();
  expect(controls({ status: 'in_progress', isHost: false })).toBeNull();
});

test.each<[Partial<MeetingDto>, string]>([
  [{ mode: 'online', provider: 'velmora', status: 'cancelled' }, '会议已取消'],
  [{ mode: 'online', provider: 'velmora' }, '加入会议后，发言会实时转写并展示在这里'],
  [{ mode: 'online', provider: 'zoom' }, '线上会议结束后，可拉取云端转写生成纪要'],
  [{ status: 'completed' }, '本场会议没有录音'],
  [{ status: 'completed', recordingStatus: 'stopped' }, '录音中没有识别到发言'],
  [{ isHost: false, status: 'in_progress' }, '主持人开始录音后，现场发言将实时转写并展示在这里'],
  [{}, '开始会议后，可在这里录音并实时转写'],
  [{ status: 'in_progress' }, '点击「开始录音」开始记录会议内容'],
  [{ status: 'in_progress', recordingStatus: 'paused' }, '录音中没有识别到发言'],
])('of %j there is no transcript for a reason', (given, reason) => {
  expect(transcriptEmptyKey(hosted(given))).toBe(reason);
});

test('only a vendor’s own meeting has a transcript to fetch', () => {
  const providers = [null, 'zoom', 'velmora', 'link'];
  const ended = { mode: 'online', status: 'completed' } as const;
  expect(providers.map((provider) => canFetchProviderTranscript(hosted({ ...ended, provider })))).toEqual([
    true,
    true,
    false,
    false,
  ]);
  expect(['zoom', 'webex', null].map(providerName)).toEqual(['Zoom', 'webex', '']);
});

test('the site works on a meeting until both transcript and minutes are done', () => {
  expect(pipelineBusy(undefined)).toBe(false);
  expect(pipelineBusy(meeting({ transcriptStatus: 'queued' }))).toBe(true);
  expect(pipelineBusy(meeting({ transcriptStatus: 'ready', minutesGenStatus: 'generating' }))).toBe(true);
  expect(pipelineBusy(meeting({ transcriptStatus: 'ready', minutesGenStatus: 'failed' }))).toBe(false);
});

test('everybody who comes is listed once, the host first', () => {
  const participants = [
    participant('a'),
    participant('host', { name: '周明' }),
    participant('gone', { status: 'removed' }),
    participant('newer', { status: 'maybe' }),
    participant('nameless', { name: '' }),
  ];
  expect(attendeePeople(meeting({ participants })).map(({ id }) => id)).toEqual(['host', 'a', 'newer']);
});

test('five minutes off is on plan', () => {
  const startedAfter = (ms: number) =>
    startedOffPlan(meeting({ startedAt: new Date(Date.parse(meeting().startAt) + ms).toISOString() }));
  expect([300_000, 300_001, -300_000, -300_001].map(startedAfter)).toEqual([false, true, false, true]);
});

const at = (day: number, hour: number, minute = 0) => new Date(2026, 5, day, hour, minute);

test.each([
  // 1 June 2026 is a Monday.
  ['a weekday, when its own hour is too close', at(1, 9), at(1, 10), at(5, 8, 45), at(8, 9), at(8, 10)],
  ['a weekend', at(6, 10), at(6, 11), at(12, 12), at(13, 10), at(13, 11)],
  ['no length', at(1, 9), at(1, 9), at(2, 7), at(2, 9), at(2, 9, 15)],
])('a meeting of %s moves on', (_, startAt, endAt, now, start, end) => {
  expect(rescheduleProposal(startAt.toISOString(), endAt.toISOString(), now)).toEqual({ startAt: start, endAt: end });
});

test('what is stored replaces what was heard', () => {
  const stored = [1, 2].map((seq) => ({ id: `s${seq}`, seq }) as TranscriptSegmentDto);
  const heard = [2, 3, 4].map((seq) => ({
    seq,
    text: seq === 4 ? ' ' : '好',
    final: true,
    speaker: null,
    speakerEmployeeId: null,
  }));
  expect(mergeTranscript(stored, heard).map(({ key }) => key)).toEqual(['s1', 's2', 'live-3']);
});
