import type { MeetingDto } from '@/contracts/meetings';
import { meeting, participant } from '@/contracts/meetings.fixture';
import { canJoinRoom, elapsedSeconds, participantView } from './room-rules';

const room = (given: Partial<MeetingDto>) => meeting({ mode: 'online', provider: 'velmora', ...given });
const invited = (status: string) => ({ myInvitation: participant('me', { status }) });

test.each<[string, Partial<MeetingDto>, boolean | undefined, boolean]>([
  ['an invited guest, before the site has told what it offers', invited('pending'), undefined, true],
  ['a guest of a site without rooms', invited('accepted'), false, false],
  ['the host of a cancelled meeting', { isHost: true, status: 'cancelled' }, true, false],
  ['somebody who was taken off the list', invited('removed'), true, false],
  ['somebody who was never on it', {}, true, false],
  ['the host, elsewhere', { isHost: true, provider: 'zoom' }, true, false],
])('%s may go in or not', (_, given, rtc, may) => {
  expect(canJoinRoom(room(given), rtc)).toBe(may);
});

test.each([
  [
    { identity: 'host', name: ' ' },
    { name: '周明', isHost: true },
  ],
  [{ identity: 'a' }, { name: '安然', isHost: false, sharedAccount: false, micMuted: false }],
  [
    { identity: 'x', metadata: '[]' },
    { name: 'x', sharedAccount: false },
  ],
  [
    { identity: 'x', metadata: '{"sharedAccount":true}' },
    { sharedAccount: true, multiVoice: '' },
  ],
  [
    { identity: 'x', attributes: { 'vl.multiVoice': 'detected', 'vl.host': '1' } },
    { sharedAccount: true, multiVoice: 'detected', isHost: true },
  ],
  [
    { identity: 'x', attributes: { 'vl.multiVoice': 'maybe' }, isMicrophoneEnabled: false },
    { sharedAccount: false, multiVoice: '', micMuted: true },
  ],
])('%j is seen by the others', (given, seen) => {
  const held = room({ participants: [participant('a', { name: '安然', status: 'removed' })] });
  expect(participantView(given, held)).toMatchObject(seen);
});

test('a pill counts from the start of the meeting, else from the own one', () => {
  const now = Date.parse('2026-06-03T10:00:00Z');
  expect(elapsedSeconds('2026-06-03T08:57:55Z', now, now)).toBe(3725);
  expect(elapsedSeconds(null, now - 5_900, now)).toBe(5);
  expect(elapsedSeconds('soon', now + 5_000, now)).toBe(0);
});
