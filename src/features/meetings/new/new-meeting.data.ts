import { useQueryClient } from '@tanstack/react-query';
import { useRef } from 'react';
import { z } from 'zod';
import { detail } from '@/contracts/detail';
import { api } from '@/core/http/client';
import { isUnanswered } from '@/core/http/failures';
import { writeAndTell } from '@/core/http/write';
import { siteNow } from '@/core/site/site-clock';
import { newMeetingActionId } from '@/features/work/action-id';
import { revealKind } from '@/features/work/days/kind-filter.data';
import { invalidateMeetings } from '@/features/work/meetings/meetings.data';
import { refreshAfter } from '@/features/work/refusals';
import { writeOnce } from '@/features/work/write-once';
import { t } from '@/i18n/locale';
import { toast } from '@/ui';
import { changeMade, findMade, type Tried } from './made-meeting';
import { createdMessage, type NewMeetingBody, type NewMeetingValues, newMeetingBody } from './new-meeting-rules';

const Created = z.object({ id: z.string(), created: detail(z.number()) });
type Created = z.infer<typeof Created>;

async function post(body: NewMeetingBody): Promise<Created | null> {
  const write = (actionId: string) => api.post('/meetings', { actionId, ...body });
  const answer = await writeOnce('/meetings', body, write, newMeetingActionId);
  return answer === undefined ? null : Created.parse(answer);
}

/**
 * Makes one meeting, however many tries that takes and whatever the person changes between them: what a try without an
 * answer has made all the same is changed instead.
 */
function useCreateOnce(): (body: NewMeetingBody) => Promise<Created> {
  const lost = useRef<Tried | null>(null);
  return async (body) => {
    const before = lost.current;
    const isChanged = before && JSON.stringify(before.body) !== JSON.stringify(body);
    const made = isChanged && (await findMade(before));
    if (made && (await changeMade(made, before.body, body))) return { id: made.id };
    const since = siteNow();
    try {
      const created = (await post(body)) ?? (before && (await findMade(before)));
      lost.current = null;
      return Created.parse(created);
    } catch (error) {
      if (isUnanswered(error)) lost.current = isChanged || !before ? { body, since } : before;
      throw error;
    }
  };
}

/** Makes the meeting, and gives the way to it. */
export function useCreateMeeting() {
  const client = useQueryClient();
  const createOnce = useCreateOnce();
  return async (values: NewMeetingValues) => {
    const made = await writeAndTell(
      refreshAfter(createOnce(newMeetingBody(values)), () => invalidateMeetings(client)),
      { failed: t('创建失败') },
    );
    if (!made) return null;
    const { id, created } = made.answer;
    toast(t(...createdMessage(created, values)), 'success');
    revealKind('meeting');
    return { kind: 'meeting' as const, id };
  };
}
