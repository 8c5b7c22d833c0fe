import { MEETING_LIMITS, type MeetingDto, MOST_PARTICIPANTS, type UpdateMeetingInput } from '@/contracts/meetings';
import type { WriteEnvelope } from '@/contracts/write';
import { isTooLong } from '@/core/form/notes';
import type { Window } from '@/features/work/days/calendar';
import { textOrNothing } from '@/features/work/form/emptied-text';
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

export function changeBody(
  { agenda, location, meetingUrl }: MeetingDto,
  { times, ...fields }: MeetingFields,
): Omit<UpdateMeetingInput, keyof WriteEnvelope> {
  return {
    ...fields,
    title: fields.title.trim(),
    agenda: textOrNothing(fields.agenda, agenda),
    startAt: times.start.toISOString(),
    endAt: times.end.toISOString(),
    location: textOrNothing(fields.location, location),
    meetingUrl: meetingUrl?.trim() || undefined,
    participantIds: [...fields.participantIds],
  };
}
