import { type QueryClient, queryOptions } from '@tanstack/react-query';
import type { z } from 'zod';
import type { ServerEvent } from '@/contracts/realtime';
import { ExecutionCardDto, ExecutionCardState } from '@/contracts/runs';
import { api, pathId } from '@/core/http/client';
import { ifThere } from '@/core/http/failures';
import { catchUp, fetchAnew } from '@/core/query/fetch-anew';
import { applyRunEvent, applyRunStatus, isActive, isTerminal, stateFor } from './run-rules';

export const runKeys = {
  all: ['runs'] as const,
  cards: ['runs', 'card'] as const,
  card: (runId: string) => ['runs', 'card', runId] as const,
  knowledge: (itemId: string) => ['runs', 'knowledge', itemId] as const,
  plan: (planId: string) => ['runs', 'plan', planId] as const,
  reassignOptions: (runId: string) => ['runs', 'reassign-options', runId] as const,
  alternatives: (runId: string, refreshKey: string) => ['runs', 'alternatives', runId, refreshKey] as const,
};

export const POLL_MS = 5000;

/** Null stands for what is gone, what the person may not see, and what only a newer app can read. */
export const readOrNull = <Answer>(path: string, record: z.ZodType<Answer>): Promise<Answer | null> =>
  ifThere(api.get(path, () => record.nullable().catch(null)));

export type CachedRun = ExecutionCardDto | null;

const CardAnswer = ExecutionCardDto.extend({ state: ExecutionCardState.nullable().catch(null) }).transform(
  (card): ExecutionCardDto => ({ ...card, state: card.state ?? stateFor(card.status, { state: 'running' }) }),
);

export async function fetchCard(client: QueryClient, runId: string): Promise<CachedRun> {
  const eventsNow = () => client.getQueryData<CachedRun>(runKeys.card(runId))?.events ?? [];
  const before = eventsNow();
  const card = await readOrNull(`/runs/${pathId(runId)}`, CardAnswer);
  // The socket may have told of steps that the site had not yet done when it answered.
  const since = eventsNow().filter((event) => !before.includes(event));
  return card && since.reduce((known, event) => applyRunEvent(known, event).card, card);
}

/** How long an answer holds. Each event of a run that nobody may see would otherwise ask for it again. */
const freshMs = (card: CachedRun | undefined): number =>
  card ? (isTerminal(card.status) ? Number.POSITIVE_INFINITY : 0) : POLL_MS;

export const cardQuery = (runId: string) =>
  queryOptions({
    queryKey: runKeys.card(runId),
    queryFn: ({ client }) => fetchCard(client, runId),
    staleTime: ({ state }) => freshMs(state.data),
    refetchInterval: ({ state }) => isActive(state.data?.status) && POLL_MS,
  });

type Wanted = { runId?: string; conversationId?: string | null };

/** Takes what the socket tells of a run into the cache. Telling it twice does no harm. */
export function syncRunEvent(client: QueryClient, event: ServerEvent, wanted: Wanted): void {
  if (event.type !== 'run.event' && event.type !== 'run.status') return;
  if (wanted.runId && event.runId !== wanted.runId) return;
  if (wanted.conversationId && event.conversationId !== wanted.conversationId) return;

  const queryKey = runKeys.card(event.runId);
  const card = client.getQueryData<CachedRun>(queryKey);
  const next = card && event.type === 'run.event' ? applyRunEvent(card, event.event) : null;
  if (next && next.card !== card) client.setQueryData(queryKey, next.card);
  if (card && event.type === 'run.status')
    client.setQueryData(queryKey, applyRunStatus(card, event.status, event.inputRequest ?? undefined));
  // What comes with a new status, such as its question or its results, the event may leave out.
  if (event.type === 'run.status' || next?.gap) void readRunAgain(client, event.runId);
  if (!card) void client.prefetchQuery(cardQuery(event.runId));
}

/** Settles when the run as it is now is there. */
export const readRunAgain = (client: QueryClient, runId: string): Promise<void> =>
  fetchAnew(client, { queryKey: runKeys.card(runId), exact: true }, { hidesOld: true });

/** Reads anew, at a connect, the runs on screen that may have gone on unheard. */
export const catchUpWithRuns = (client: QueryClient): Promise<void> =>
  catchUp(client, { queryKey: runKeys.cards, type: 'active', stale: true });
