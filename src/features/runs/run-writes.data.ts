import { keepPreviousData, type QueryClient, useQuery, useQueryClient } from '@tanstack/react-query';
import { listOf } from '@/contracts/list-of';
import {
  ReassignOptionDto,
  type ReassignRunInput,
  type RunAlternativeDto,
  type RunInputRequestDto,
  type RunStatus,
} from '@/contracts/runs';
import { api, pathId } from '@/core/http/client';
import { isRefused, isUnanswered } from '@/core/http/failures';
import { lookBriefly, makeSo } from '@/core/write/make-so';
import { Alternatives } from './reassignment';
import { type CachedRun, fetchCard, readRunAgain, runKeys } from './run-cache.data';
import { hasTaken, isActive, isTerminal } from './run-rules';

/** How long an offer of other workers holds. */
const OFFER_FRESH_MS = 30_000;

type Write = 'cancel' | 'retry' | 'reassign' | 'answer';

/** What is shown was out of date when the site refuses a write: `refresh` has it read again. */
const post = (runId: string, write: Write, body: object, refresh: () => Promise<void>): Promise<unknown> =>
  api.post(`/runs/${pathId(runId)}/${write}`, body).catch((error) => {
    if (isRefused(error)) void refresh();
    throw error;
  });

/** How a run stands once it was done. */
const LEADS_TO: Record<'cancel' | 'retry', (status: RunStatus) => boolean> = {
  cancel: isTerminal,
  retry: isActive,
};

/** Settles when the run has been read again. */
export async function writeRun(client: QueryClient, runId: string, write: 'cancel' | 'retry'): Promise<void> {
  const refresh = () => readRunAgain(client, runId);
  const send = () => post(runId, write, {}, refresh);
  const isSo = (run: CachedRun | undefined) => Boolean(run && LEADS_TO[write](run.status));
  // The socket may have told of it already, though there is no line to ask by.
  const look = async () => isSo(client.getQueryData(runKeys.card(runId))) || isSo(await fetchCard(client, runId));
  await makeSo(send, look);
  await refresh();
}

/** The site takes no longer answer. */
export const ANSWER_MAX_CHARS = 2000;

/**
 * Gives a run to the `worker`, or has it done in another way. Each time the work begins anew, so that nothing is sent
 * again: without an answer the run tells who is at work on it.
 */
async function reassignRun(client: QueryClient, runId: string, input: ReassignRunInput, worker?: string) {
  const refresh = () => readRunAgain(client, runId);
  const isTheirs = (run: CachedRun | undefined) => worker !== undefined && run?.digitalEmployeeName === worker;
  const look = async () =>
    isTheirs(client.getQueryData(runKeys.card(runId))) || isTheirs(await fetchCard(client, runId));
  await post(runId, 'reassign', input, refresh).catch(async (error) => {
    if (!isUnanswered(error) || !(await lookBriefly(look))) throw error;
  });
  await refresh();
}

export type RunReply = { answer: string; skipped: false } | { skipped: true };

/** Answers a question of a run for whatever shows it: `settle` marks it there, so that nobody is asked twice. */
export async function postAnswer(
  client: QueryClient,
  { id: requestId, runId }: RunInputRequestDto,
  reply: RunReply,
  settle: () => void,
  refresh: () => Promise<void>,
): Promise<void> {
  const isSo = async () => {
    const run = await fetchCard(client, runId);
    return run !== null && hasTaken(run, requestId, reply.skipped ? null : reply.answer);
  };
  await makeSo(() => post(runId, 'answer', { requestId, ...reply }, refresh), isSo);
  settle();
  // Whoever waits has nothing to see of it: the question is gone.
  void refresh();
}

export function answerRun(client: QueryClient, request: RunInputRequestDto, reply: RunReply): Promise<void> {
  const queryKey = runKeys.card(request.runId);
  const settle = () =>
    client.setQueryData<CachedRun>(queryKey, (card) => {
      if (card?.inputRequest?.id !== request.id) return card;
      return { ...card, inputRequest: { ...card.inputRequest, status: reply.skipped ? 'skipped' : 'answered' } };
    });
  return postAnswer(client, request, reply, settle, () => readRunAgain(client, request.runId));
}

/** What a person can do with one run. */
export function useRunActions(runId: string) {
  const client = useQueryClient();
  return {
    stop: () => writeRun(client, runId, 'cancel'),
    retry: () => writeRun(client, runId, 'retry'),
    reassign: (input: ReassignRunInput, worker?: string) => reassignRun(client, runId, input, worker),
    /** The digital staff who could take over. */
    reassignOptions: () =>
      client.fetchQuery({
        queryKey: runKeys.reassignOptions(runId),
        queryFn: () => api.get(`/runs/${pathId(runId)}/reassign-options`, () => listOf(ReassignOptionDto)),
        staleTime: OFFER_FRESH_MS,
      }),
  };
}

const NONE: readonly RunAlternativeDto[] = [];

/** Other ways to do a run. Another `worker` at it means another offer. */
export function useRunAlternatives(runId: string, worker: string, enabled: boolean): readonly RunAlternativeDto[] {
  const { data } = useQuery({
    queryKey: runKeys.alternatives(runId, worker),
    queryFn: () => api.get(`/runs/${pathId(runId)}/alternatives`, () => Alternatives),
    enabled,
    retry: false,
    staleTime: OFFER_FRESH_MS,
    placeholderData: keepPreviousData,
    meta: { persist: false },
  });
  return (enabled && data) || NONE;
}
