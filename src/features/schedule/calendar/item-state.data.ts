import { lookupTable } from '@/contracts/lookup-table';
import type { MeetingStatusEnum } from '@/contracts/meetings';
import type { ScheduleDto } from '@/contracts/schedules';
import { useClock } from '@/core/clock';
import { statusOf, TIME_STATES, type TimeState } from '@/features/work/days/schedule-items';
import { useMeeting } from '@/features/work/meetings/meetings.data';

const MEETING_STATES: Record<MeetingStatusEnum, TimeState | undefined> = {
  scheduled: TIME_STATES.pending,
  in_progress: TIME_STATES.in_progress,
  completed: TIME_STATES.completed,
  cancelled: undefined,
};

/** Where an item stands. Of a meeting the time alone doesn't tell: it may take longer, or has never begun. */
export function useItemState(item: ScheduleDto): TimeState {
  const byTime = useClock((now) => statusOf(item, now.getTime()));
  const meetingId = byTime === TIME_STATES.pending ? null : item.sourceMeetingId;
  const { data: meeting } = useMeeting(meetingId ?? '');
  return (meetingId && meeting && lookupTable(MEETING_STATES)[meeting.status]) || byTime;
}
