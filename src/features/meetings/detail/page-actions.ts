import type { MeetingDto } from '@/contracts/meetings';
import { isVelmoraRoom } from '@/features/work/meetings/meeting-rules';
import { canJoinRoom } from '../room/room-rules';

export type PageAction = 'minutes' | 'link' | 'start' | 'enter' | 'return' | 'end';

type Facts = {
  /** Whether the site has rooms of its own; unknown while it loads. */
  rtc: boolean | undefined;
  /** This device is in the meeting's room. */
  inRoom: boolean;
};

/** What can be done about a meeting, as the buttons stand at the foot of its page. */
export function pageActions(meeting: MeetingDto, { rtc, inRoom }: Facts): PageAction[] {
  const { status, mode, meetingUrl, isHost } = meeting;
  const isOwnRoom = isVelmoraRoom(meeting);
  const isOpen = status === 'scheduled' || status === 'in_progress';
  const offered: [PageAction, boolean][] = [
    ['minutes', true],
    ['link', isOpen && mode === 'online' && !isOwnRoom && Boolean(meetingUrl)],
    // A meeting in the site's own room begins when its host enters.
    ['start', isHost && status === 'scheduled' && !isOwnRoom],
    [inRoom ? 'return' : 'enter', canJoinRoom(meeting, rtc)],
    ['end', isHost && status === 'in_progress'],
  ];
  return offered.flatMap(([action, isOffered]) => (isOffered ? action : []));
}
