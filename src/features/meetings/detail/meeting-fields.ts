import { MEETING_LIMITS, type MeetingDto, MOST_PARTICIPANTS, type UpdateMeetingInput } from '@/contracts/meetings';
import type { WriteEnvelope } from '@/contracts/write';
import { isTooLong } from '@/core/form/notes';
import type { Window } from '@/features/work/days/calendar';
import { attendeesOf } from '@/features/work/meetings/meeting-rules';

/** What the host can change of a meeting. */
export type MeetingFields = {
  title: string;
  agenda: string;
  location: string;
  participantIds: readonly string[];
  times: Window;
};

/** The meeting as it is, or with the times that are proposed for it. */
export function fieldsOf(meeting: MeetingDto, proposal: Window | null): MeetingFields {
  const { title, agenda, location, startAt, endAt } = meeting;
  const times = proposal ?? { start: new Date(startAt), end: new Date(endAt) };
  const participantIds = attendeesOf(meeting).map(({ employeeId }) => employeeId);
  return { title, agenda: agenda ?? '', location: location ?? '', participantIds, times };
}

export const canSave = (fields: MeetingFields): boolean =>
  fields.title.trim() !== '' &&
  fields.times.end > fields.times.start &&
  fields.participantIds.length <= MOST_PARTICIPANTS &&
  !isTooLong(fields, MEETING_LIMITS);

/** What the host changes, as the site takes it. */
export const changeBody = ({
  times,
  participantIds,
  ...texts
}: Partial<MeetingFields>): Omit<UpdateMeetingInput, keyof WriteEnvelope> => ({
  ...texts,
  ...(times && { startAt: times.start.toISOString(), endAt: times.end.toISOString() }),
  ...(participantIds && { participantIds: [...participantIds] }),
});
