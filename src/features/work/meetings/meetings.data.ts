import { type QueryClient, queryOptions, useQuery } from '@tanstack/react-query';
import { listOf } from '@/contracts/list-of';
import { MeetingTaskRow, TranscriptSegmentDto } from '@/contracts/meeting-records';
import { MeetingAccountDto } from '@/contracts/meetings';
import { noteRecorded, useRecorderStore, withRecordingLeft } from '@/core/busy/meeting-recording';
import { api } from '@/core/http/client';
import { fetchAnew } from '@/core/query/fetch-anew';
import { useKeptFresh } from '@/core/query/kept-fresh';
import { meetingKeys } from '../cache-keys';
import { newsOf } from '../object-news';
import { refreshAgenda } from '../refresh.data';
import { meetingPath, readMeeting } from './meeting-api';
import { pipelineBusy } from './meeting-rules';

const POLL_MS = 4_000;

export const meetingQuery = (id: string) =>
  queryOptions({
    queryKey: meetingKeys.meeting(id),
    queryFn: async () => {
      const meeting = await readMeeting(id);
      noteRecorded(meeting);
      return meeting;
    },
  });

/**
 * One meeting as the site has it; asked for again and again only while its transcript or minutes are in the making, or as
 * long as it may hold a recording that was left here.
 */
export function useMeeting(id: string) {
  useKeptFresh(meetingKeys.meeting(id), newsOf(['meeting'], id));
  const left = useRecorderStore((recorder) => recorder.left);
  const isHeld = left?.meetingId === id && left.heldSince !== undefined;
  return useQuery({
    ...meetingQuery(id),
    enabled: id !== '',
    refetchInterval: ({ state }) => (pipelineBusy(state.data) || isHeld ? POLL_MS : false),
    select: (meeting) => withRecordingLeft(meeting, left),
  });
}

const Segments = listOf(TranscriptSegmentDto);

/** What was said and stored. */
export const useTranscript = (id: string, enabled = true) =>
  useQuery({
    queryKey: meetingKeys.transcript(id),
    queryFn: () => api.get(`${meetingPath(id)}/transcript`, () => Segments),
    enabled: enabled && id !== '',
    // What was said while no screen showed the meeting has told nobody.
    refetchOnMount: 'always',
    meta: { persist: false },
  });

const TaskRows = listOf(MeetingTaskRow);

/** The tasks that were made of the minutes. */
export const useMeetingTasks = (id: string, enabled = true) =>
  useQuery({
    queryKey: meetingKeys.tasks(id),
    queryFn: () => api.get(`${meetingPath(id)}/tasks`, () => TaskRows),
    enabled: enabled && id !== '',
  });

const Accounts = listOf(MeetingAccountDto);

/** The user's accounts with the vendors of meetings. */
export const useMeetingAccounts = (enabled = true) =>
  useQuery({
    queryKey: meetingKeys.accounts,
    queryFn: () => api.get('/meeting-accounts', () => Accounts),
    staleTime: 60_000,
    enabled,
    meta: { persist: false },
  });

/** After a write to one meeting: it stands in the calendar, makes tasks, and waits for answers. */
export const refreshMeeting = (client: QueryClient, id: string): Promise<unknown> =>
  Promise.all([fetchAnew(client, { queryKey: meetingKeys.meeting(id) }), refreshAgenda(client)]);

/** After a new meeting. */
export const refreshMeetings = (client: QueryClient): Promise<unknown> =>
  Promise.all([fetchAnew(client, { queryKey: meetingKeys.all }), refreshAgenda(client)]);
