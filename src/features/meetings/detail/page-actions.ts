import type { MeetingDto } from '@/contracts/meetings';
import { isOpen, isPlanned, isRunning, isVelmoraRoom } from '@/features/work/meetings/meeting-rules';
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
  const { mode, meetingUrl, isHost } = meeting;
  const isOwnRoom = isVelmoraRoom(meeting);
  const offered: [PageAction, boolean][] = [
    ['minutes', true],
    ['link', isOpen(meeting) && mode === 'online' && !isOwnRoom && Boolean(meetingUrl)],
    // A meeting in the site's own room begins when its host enters.
    ['start', isHost && isPlanned(meeting) && !isOwnRoom],
    [inRoom ? 'return' : 'enter', canJoinRoom(meeting, rtc)],
    ['end', isHost && isRunning(meeting)],
  ];
  return offered.flatMap(([action, isOffered]) => (isOffered ? action : []));
}
