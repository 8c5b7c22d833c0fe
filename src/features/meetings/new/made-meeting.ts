import { madeEntries } from '@/features/work/days/made-entries';
import { meetingApi, readMeeting } from '@/features/work/meetings/meeting-api';
import { isCalledOff } from '@/features/work/meetings/meeting-rules';
import type { NewMeetingBody } from './new-meeting-rules';

/** What the site has made of a try after all: it stands in its host's calendar. */
export async function findMade(asked: NewMeetingBody, since: number): Promise<{ id: string } | null> {
  const ids = (await madeEntries(asked, since)).flatMap(({ sourceMeetingId }) => sourceMeetingId ?? []);
  return ids[0] ? { id: ids[0] } : null;
}

/** What can't be changed of a meeting once it is made. */
const settled = ({ mode, provider, recurrence }: NewMeetingBody): string =>
  JSON.stringify([mode, provider, recurrence]);

/** Makes the meeting what is wanted now. One that would have to be of another kind is called off; that gives false. */
export async function changeMade(id: string, before: NewMeetingBody, wanted: NewMeetingBody): Promise<boolean> {
  const made = await readMeeting(id);
  // Called off by a try before this one, whose answer was lost, too.
  if (isCalledOff(made)) return false;
  const canStay = settled(before) === settled(wanted);
  if (!canStay) {
    await meetingApi.act(made, 'cancel', undefined, before.recurrence && 'all');
    return false;
  }
  const { mode: _, provider: __, recurrence, ...fields } = wanted;
  await meetingApi.update(made, { ...fields, ...(recurrence && { scope: 'all' }) });
  return true;
}
