import { listOf } from '@/contracts/list-of';
import { MeetingDto } from '@/contracts/meetings';
import { ScheduleDto } from '@/contracts/schedules';
import { api } from '@/core/http/client';
import { isDatedSince } from '@/core/site/site-clock';
import { urlPart } from '@/core/url-part';
import { meetingApi, meetingPath } from '@/features/work/meetings/meeting-api';
import type { NewMeetingBody } from './new-meeting-rules';

const Items = listOf(ScheduleDto);

/** What the site has made of a try after all: it stands in its host's calendar. */
export async function findMade(
  { title, startAt, endAt }: NewMeetingBody,
  since: number,
): Promise<{ id: string } | null> {
  const items = Items.parse(await api.get(`/schedules?from=${urlPart(startAt)}&to=${urlPart(endAt)}`));
  const made = items.find(
    (item) =>
      item.sourceMeetingId !== null &&
      item.title === title &&
      Date.parse(item.startAt) === Date.parse(startAt) &&
      isDatedSince(item.createdAt, since),
  );
  return made?.sourceMeetingId ? { id: made.sourceMeetingId } : null;
}

/** What can't be changed of a meeting once it is made. */
const settled = ({ mode, provider, recurrence }: NewMeetingBody): string =>
  JSON.stringify([mode, provider, recurrence]);

/** Makes the meeting what is wanted now. One that would have to be of another kind is called off; that gives false. */
export async function changeMade(id: string, before: NewMeetingBody, wanted: NewMeetingBody): Promise<boolean> {
  const made = MeetingDto.parse(await api.get(meetingPath(id)));
  const canStay = settled(before) === settled(wanted);
  if (!canStay) {
    await meetingApi.act(made, 'cancel', undefined, before.recurrence && 'all');
    return false;
  }
  const { mode: _, provider: __, recurrence, ...fields } = wanted;
  await meetingApi.update(made, { ...fields, ...(recurrence && { scope: 'all' }) });
  return true;
}
