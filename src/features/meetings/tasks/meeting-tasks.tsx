import { useState } from 'react';
import { useMeeting } from '@/features/work/meetings/meetings.data';
import { ErrorState } from '@/ui';
import { MeetingLoad } from '../meeting-load';
import { useLatestMinutes } from '../minutes/minutes.data';
import { DraftBoard } from './draft-board';
import { TaskTracking } from './task-tracking';

/** The tasks that come of a meeting: as drafts until their host has confirmed them. */
export function MeetingTasks({ id }: { id: string }) {
  const meeting = useMeeting(id);
  const minutes = useLatestMinutes(id);
  const [isConfirmed, setIsConfirmed] = useState(false);
  if (!meeting.data || !minutes.data) return <MeetingLoad id={id} query={[meeting, minutes]} />;
  if (isConfirmed || minutes.data.tasksGeneratedAt) return <TaskTracking minutes={minutes.data} />;
  // Begun anew, they would take the place of what the site has.
  if (minutes.data.taskDrafts === undefined) return <ErrorState onRetry={() => void minutes.refetch()} />;
  return <DraftBoard meeting={meeting.data} minutes={minutes.data} onConfirmed={() => setIsConfirmed(true)} />;
}
