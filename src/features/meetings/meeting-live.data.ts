import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { MeetingDto } from '@/contracts/meetings';
import type { ServerEvent } from '@/contracts/realtime';
import { fetchAnew } from '@/core/query/fetch-anew';
import { useKeptFresh } from '@/core/query/kept-fresh';
import { onSignedOut } from '@/core/session/session';
import { useMeetingRoom } from '@/core/socket/rooms';
import { emitClientEvent } from '@/core/socket/socket';
import { useServerEvents } from '@/core/socket/socket-hooks';
import { meetingKeys } from '@/features/work/cache-keys';
import { isPlanned, isVelmoraRoom } from '@/features/work/meetings/meeting-rules';
import { meetingQuery } from '@/features/work/meetings/meetings.data';
import { type LiveLine, withLine } from './transcript/transcript-rows';

export type RecordingEvent = Pick<Extract<ServerEvent, { type: 'meeting.recording' }>, 'status' | 'seconds'> & {
  /** When this device heard of it, in milliseconds. */
  at: number;
};

export type MeetingLive = {
  /** The last news of the recording. */
  recordingEvent: RecordingEvent | null;
  /** What is being said, in order, until the stored transcript has it. */
  live: readonly LiveLine[];
};

const NOTHING_YET: MeetingLive = { recordingEvent: null, live: [] };

/** What was heard of the last meeting: it stays for whoever leaves the screen and comes back. */
let lastHeard = { id: '', live: NOTHING_YET };
onSignedOut(() => {
  lastHeard = { id: '', live: NOTHING_YET };
});
const heardOf = (id: string): MeetingLive => (lastHeard.id === id ? lastHeard.live : NOTHING_YET);

/** Follows a meeting while a screen shows it: keeps its entries in the cache current and hears who speaks. */
export function useMeetingRealtime(id: string, { transcript = true }: { transcript?: boolean } = {}): MeetingLive {
  const client = useQueryClient();
  const [of, setOf] = useState(id);
  const [live, setLive] = useState(() => heardOf(id));
  // Nothing of one meeting shows in another, not even for a moment.
  if (of !== id) {
    setOf(id);
    setLive(NOTHING_YET);
  }
  useEffect(() => {
    lastHeard = { id: of, live };
  }, [of, live]);

  // A recording that was deleted, or a room that was only tried, takes with it what was heard. No event tells of that.
  const { data: isSilent } = useQuery({ ...meetingQuery(id), enabled: false, select: hasNoSound });
  const [wasSilent, setWasSilent] = useState(isSilent);
  /** Lines that went with a recording before their last version had come. */
  const [deleted, setDeleted] = useState<readonly number[]>([]);
  if (wasSilent !== isSilent) {
    setWasSilent(isSilent);
    if (isSilent && wasSilent === false) {
      setDeleted(live.live.filter(({ final }) => !final).map(({ seq }) => seq));
      setLive(NOTHING_YET);
    }
  }

  const itself = { queryKey: meetingKeys.meeting(id), exact: true };
  useMeetingRoom(id);
  // The site may have put the device out of the room while another screen was in front.
  useRefocus(() => id && emitClientEvent({ type: 'meeting.join', meetingId: id }));
  useKeptFresh(meetingKeys.meeting(id), isOfRecording(id), { exact: true, oldAfterMs: 0 });
  useKeptFresh(meetingKeys.transcript(id), isOfRecording(id, 'stopped'));

  useServerEvents((event) => {
    if (!('meetingId' in event) || event.meetingId !== id) return;
    if (event.type === 'meeting.recording') {
      const { status, seconds } = event;
      const isOver = status === 'stopped';
      setLive((now) => ({ recordingEvent: { status, seconds, at: Date.now() }, live: isOver ? [] : now.live }));
    } else if (event.type === 'meeting.room') {
      const { live: isOpen, participantCount } = event;
      client.setQueryData<MeetingDto>(
        meetingKeys.meeting(id),
        (meeting) => meeting && { ...meeting, room: { live: isOpen, participantCount } },
      );
      // The answer that is on its way may be from before.
      if (client.isFetching(itself)) void fetchAnew(client, itself);
    } else if (event.type === 'meeting.transcript' && transcript) {
      const { seq, text, final, speaker, speakerEmployeeId = null } = event.segment;
      if (deleted.includes(seq)) {
        setDeleted(deleted.filter((one) => one !== seq));
        // One that only begins is of the next recording, which counts anew.
        if (final) return;
      }
      setLive((now) => ({ ...now, live: withLine(now.live, { seq, text, final, speaker, speakerEmployeeId }) }));
    }
  });

  return live;
}

const isOfRecording =
  (id: string, status?: RecordingEvent['status']) =>
  (event: ServerEvent): boolean =>
    event.type === 'meeting.recording' && event.meetingId === id && (status === undefined || event.status === status);

const hasNoSound = (meeting: MeetingDto): boolean =>
  isPlanned(meeting) || (meeting.recordingStatus === 'idle' && !isVelmoraRoom(meeting));

/** Runs whenever the screen comes back to the front, but not when it first shows. */
function useRefocus(run: () => unknown) {
  const onRefocus = useEffectEvent(run);
  const shown = useRef(false);
  useFocusEffect(
    useCallback(() => {
      if (shown.current) onRefocus();
      shown.current = true;
    }, []),
  );
}
