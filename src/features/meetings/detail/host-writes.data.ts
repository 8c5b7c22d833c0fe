import { useQueryClient } from '@tanstack/react-query';
import type { MeetingDto } from '@/contracts/meetings';
import { newMeetingActionId } from '@/features/work/action-id';
import { useActionIds } from '@/features/work/action-ids.data';
import { meetingApi } from '@/features/work/meetings/meeting-api';
import { refreshWork } from '@/features/work/refresh.data';

/** What the host does about a meeting as it is shown now. Also a failure may tell that somebody else was faster. */
export function useHostWrites(meeting: MeetingDto) {
  const client = useQueryClient();
  const actionIdFor = useActionIds(newMeetingActionId);
  const refreshed = (write: Promise<unknown>) => write.finally(() => void refreshWork(client));
  return {
    move(start: Date, end: Date) {
      const times = { startAt: start.toISOString(), endAt: end.toISOString() };
      return refreshed(meetingApi.update(meeting, actionIdFor([meeting.revision, times]), times));
    },
    cancel: (reason: string) =>
      refreshed(meetingApi.act(meeting, 'cancel', actionIdFor([meeting.revision, reason]), reason)),
  };
}
