import type { MeetingDto } from '@/contracts/meetings';
import { meeting, participant } from '@/contracts/meetings.fixture';
import { pageActions } from './page-actions';

const host = { isHost: true };
const guest = { myInvitation: participant('我', { status: 'pending' }) };
const room = { mode: 'online', provider: 'velmora' } as const;
const link = { mode: 'online', provider: 'link', meetingUrl: 'meet.example.com' } as const;
const running = { status: 'in_progress' };

test.each<[string, Partial<MeetingDto>, string]>([
  ['a host on site, before', host, 'minutes start'],
  ['a host on site, during', { ...host, ...running }, 'minutes end'],
  ['a host at a link, before', { ...host, ...link }, 'minutes link start'],
  ['a host at a link, during', { ...host, ...link, ...running }, 'minutes link end'],
  ['a host in the room, before', { ...host, ...room }, 'minutes enter'],
  ['a host in the room, during', { ...host, ...room, ...running }, 'minutes enter end'],
  ['a guest on site', guest, 'minutes'],
  ['a guest at a link', { ...guest, ...link, ...running }, 'minutes link'],
  ['a guest of the room', { ...guest, ...room }, 'minutes enter'],
  ['somebody who was removed', { ...room, myInvitation: participant('我', { status: 'removed' }) }, 'minutes'],
  ['somebody who was never asked', room, 'minutes'],
  ['the host afterwards', { ...host, ...link, status: 'completed' }, 'minutes'],
  ['a guest of what was called off', { ...guest, ...room, status: 'cancelled' }, 'minutes'],
  ['the host of a state from a newer site', { ...host, ...link, status: 'postponed' }, 'minutes'],
])('%s', (_, given, actions) => {
  expect(pageActions(meeting(given), { rtc: undefined, inRoom: false }).join(' ')).toBe(actions);
});

test('who is in the room goes back to it, and a site without rooms has no way in', () => {
  const held = meeting({ ...host, ...room, ...running });
  expect(pageActions(held, { rtc: true, inRoom: true })).toEqual(['minutes', 'return', 'end']);
  expect(pageActions(held, { rtc: false, inRoom: false })).toEqual(['minutes', 'end']);
});
