import { useQueryClient } from '@tanstack/react-query';
import { z } from 'zod';
import { detail } from '@/contracts/detail';
import { api } from '@/core/http/client';
import { type LostTry, makeOnce } from '@/core/write/make-once';
import { writeAndTell } from '@/core/write/write';
import { naming } from '@/features/people/members.data';
import { revealKind } from '@/features/work/days/kind-filter.data';
import { newMeetingActionId } from '@/features/work/meetings/meeting-keys';
import { refreshMeetings } from '@/features/work/meetings/meetings.data';
import { refreshAfter } from '@/features/work/refresh.data';
import { t } from '@/i18n/locale';
import { toast } from '@/ui';
import { changeMade, findMade } from './made-meeting';
import { createdMessage, type NewMeetingBody, type NewMeetingValues, newMeetingBody } from './new-meeting-rules';

const Created = z.object({ id: z.string(), created: detail(z.number()) });
type Created = z.infer<typeof Created>;

const make = async (body: NewMeetingBody, actionId: string): Promise<Created> =>
  Created.parse(await api.post('/meetings', { actionId, ...body }));

type LostMeeting = LostTry<NewMeetingBody, Created>;

export const makeMeeting = (lost: LostMeeting, body: NewMeetingBody): Promise<Created> =>
  makeOnce<NewMeetingBody, Created>(lost, body, {
    make,
    newName: newMeetingActionId,
    find: findMade,
    change: changeMade,
  });

/** Makes the meeting, and gives the way to it. */
export function useCreateMeeting(lost: LostMeeting) {
  const client = useQueryClient();
  return async (values: NewMeetingValues) => {
    const made = await writeAndTell(
      refreshAfter(naming(makeMeeting(lost, newMeetingBody(values))), () => refreshMeetings(client)),
      { failed: t('创建失败') },
    );
    if (!made) return null;
    const { id, created } = made.answer;
    toast(t(...createdMessage(created, values)), 'success');
    revealKind('meeting');
    return { kind: 'meeting' as const, id };
  };
}
