import type { MeetingDto } from '@/contracts/meetings';
import { meeting } from '@/contracts/meetings.fixture';
import type { RecorderState } from '@/core/busy/meeting-recording';
import { recordingState } from './recording-state';

const host = { isHost: true, status: 'in_progress' };
const recording = { recordingStatus: 'recording' } as const;

test.each<[string, Partial<MeetingDto>, RecorderState['phase'], string | undefined]>([
  ['this phone records', { ...host, ...recording }, 'recording', '录音中…'],
  ['this phone has lost the line', { ...host, ...recording }, 'reconnecting', '连接中…'],
  ['this phone is about to', host, 'starting', '启动中…'],
  ['another device of the host records', { ...host, ...recording }, 'idle', '录音在其他设备进行中 · 1:02:05'],
  ['the host records, as a guest sees it', { ...recording, status: 'in_progress' }, 'idle', '录音中…'],
  ['the recording rests', { ...host, recordingStatus: 'paused' }, 'idle', '已暂停 · 1:02:05'],
  ['nobody records', host, 'idle', undefined],
  [
    'people are in the room',
    { ...host, mode: 'online', provider: 'velmora', room: { live: true, participantCount: 3 } },
    'idle',
    '3 人在会议中',
  ],
])('%s', (_, given, phase, text) => {
  expect(recordingState(meeting(given), 3725, { phase, meetingId: 'm1' })?.text).toBe(text);
});
