import { type QueryClient, useQueries, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { type ConfirmBatchInput, ConfirmBatchResult, type DraftDto } from '@/contracts/cards';
import type { ChatMessageDto } from '@/contracts/messages';
import { useClock } from '@/core/clock';
import { errorMessage, request } from '@/core/http/client';
import { keepEqual } from '@/core/query/share-by-id';
import { isUnderWay, underWay, useUnderWay } from '@/core/write/under-way';
import { tellFailure } from '@/core/write/write';
import { cardKeys } from '@/features/work/cache-keys';
import { refreshAround } from '@/features/work/object-writes.data';
import { t, tText } from '@/i18n/locale';
import { toast } from '@/ui';
import { draftQuery, mayConfirm } from '../cards.data';
import { cancelDraft, decidedAnyway, markDraft, SENDING_MS } from '../decisions.data';
import { isSettled, isTooLate } from '../draft-state';
import { latestBatch, lotsOf, newestRun } from './batches';

export type BatchMessages = {
  messages: readonly ChatMessageDto[];
  /** These are old ones, and the newest are not among them. */
  hasMoreAfter: boolean;
};

/** The drafts that were shown last, also while one reads old messages. */
function useNewestRun({ messages, hasMoreAfter }: BatchMessages): readonly string[] {
  const [known, setKnown] = useState<readonly string[]>([]);
  const run = hasMoreAfter ? known : keepEqual(known, newestRun(messages));
  if (run !== known) setKnown(run);
  return run;
}

/** The drafts of a conversation that can be decided on together, and the two decisions. */
export function useBatch(conversationId: string, shown: BatchMessages) {
  const client = useQueryClient();
  const run = useNewestRun(shown);
  const drafts = useQueries({
    queries: run.map((id) => ({
      ...draftQuery(id),
      enabled: ({ state }: { state: { data?: DraftDto } }) => !isSettled(state.data),
    })),
    combine: (reads) => reads.map(({ data }) => data),
  });
  const draftOf = (id: string) => drafts[run.indexOf(id)];
  const batch = latestBatch(run, (id) => draftOf(id)?.status);
  const onTime = useClock((now) => batch.filter((id) => !isTooLate(draftOf(id)!, now)).join('\n'));
  const timely = onTime ? onTime.split('\n') : [];
  const decide = (decision: 'confirmed' | 'cancelled', ids: string[], work: typeof confirmAll) => {
    // What is being decided by itself doesn't hold up the others.
    const free = ids.filter((id) => !isUnderWay(id));
    if (!free.length) return;
    return underWay([conversationId, ...free], decision, async () => {
      const left = await work(client, free);
      await refreshAround(client, ...left.map(draftQuery));
    });
  };
  return {
    batch,
    /** Those that can be confirmed as they are. */
    timely,
    isOneLeft: !batch.length && drafts.some((draft) => draft?.status === 'draft'),
    underWay: useUnderWay(conversationId),
    confirm: async () => (await mayConfirm(timely)) && decide('confirmed', timely, confirmAll),
    cancel: () => decide('cancelled', batch, cancelAll),
  };
}

const isMail = (client: QueryClient, id: string): boolean =>
  client.getQueryData<DraftDto>(cardKeys.draft(id))?.objectType === 'email';

/** Both tell how it went, and give those that are left. */
async function confirmAll(client: QueryClient, ids: readonly string[]): Promise<string[]> {
  const results: ConfirmBatchResult['results'] = [];
  const stillBusy: string[] = [];
  let failure: string | null = null;
  for (const draftIds of lotsOf(ids)) {
    try {
      const body: ConfirmBatchInput = { draftIds, actionId: `confirm-batch:${draftIds[0]}` };
      const timeoutMs = draftIds.some((id) => isMail(client, id)) ? SENDING_MS : undefined;
      const answer = await request('POST', '/intents/confirm-batch', body, { timeoutMs });
      results.push(...ConfirmBatchResult.parse(answer).results);
    } catch (error) {
      const { decided, busy } = await decidedAnyway(client, draftIds, 'confirmed');
      const confirmed = [...decided, ...busy];
      stillBusy.push(...busy);
      results.push(...confirmed.map((draftId) => ({ draftId, ok: true })));
      if (confirmed.length === draftIds.length) continue;
      failure = errorMessage(error);
      break;
    }
  }
  const done = results.filter(({ ok }) => ok).map(({ draftId }) => draftId);
  for (const id of done) if (!stillBusy.includes(id)) markDraft(client, id, 'confirmed');
  const left = ids.filter((id) => !done.includes(id));
  const counts = { n: done.length, m: left.length };
  if (!left.length) toast(t('已确认 {n} 张卡片', counts), 'success');
  else if (failure && !results.length) toast(failure, 'error');
  else {
    const error = tText(results.find(({ ok }) => !ok)?.error) || failure || '';
    toast(t('已确认 {n} 张，{m} 张未能执行：{error}', { ...counts, error }), 'error');
  }
  return left;
}

/** One after the other, as the site knows no other way; the first failure ends it. */
async function cancelAll(client: QueryClient, ids: readonly string[]): Promise<string[]> {
  for (const [index, id] of ids.entries()) {
    try {
      await cancelDraft(id);
      markDraft(client, id, 'cancelled');
    } catch (error) {
      if ((await decidedAnyway(client, [id], 'cancelled')).decided.length) continue;
      tellFailure(error);
      return ids.slice(index);
    }
  }
  toast(t('已放弃 {n} 张卡片', { n: ids.length }), 'success');
  return [];
}
