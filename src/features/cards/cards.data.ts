import { type QueryClient, queryOptions, useQuery } from '@tanstack/react-query';
import { BusinessCardDto, DraftDto } from '@/contracts/cards';
import { api, pathId } from '@/core/http/client';
import { limitTime, waitUntil } from '@/core/http/time-limit';
import { cardKeys } from '@/features/work/cache-keys';
import { refreshWork } from '@/features/work/refresh.data';
import { type CardTarget, hasLiveCard } from './card-message';
import { isSettled } from './draft-state';

export const draftPath = (id: string): string => `/intents/drafts/${pathId(id)}`;

const OPEN_FRESH_MS = 30_000;

export const draftQuery = (id: string | null) =>
  queryOptions({
    queryKey: cardKeys.draft(id),
    queryFn: async () => DraftDto.parse(await api.get(draftPath(id ?? ''))),
    enabled: id !== null,
    staleTime: ({ state }: { state: { data?: DraftDto } }) =>
      isSettled(state.data) ? Number.POSITIVE_INFINITY : OPEN_FRESH_MS,
  });

export const useDraft = (id: string | null) => useQuery(draftQuery(id));

export const liveCardQuery = ({ type, id }: CardTarget) =>
  queryOptions({
    queryKey: cardKeys.live(type, id),
    queryFn: async () =>
      BusinessCardDto.parse(await api.get(`/intents/cards/${pathId(type ?? '')}/${pathId(id ?? '')}`)),
    enabled: hasLiveCard({ type, id }),
  });

/** The card of an object as it is now. */
export const useLiveCard = (target: CardTarget) => useQuery(liveCardQuery(target));

/** So long a card waits for its new state; then its buttons can be pressed all the same. */
const PATIENCE_MS = 3000;

/**
 * Fetches anew all that a decision may have changed, and waits for the cards on which it was made: pressed before that,
 * their buttons would be refused. Without a line there is nothing to wait for, though it is tried again.
 */
export async function refreshAround(client: QueryClient, ...cards: CardQuery[]): Promise<void> {
  void refreshWork(client);
  const cutLine = new AbortController();
  const { signal, stop } = limitTime(PATIENCE_MS, cutLine.signal);
  const unsubscribe = client.getQueryCache().subscribe(() => {
    if (cards.every(({ queryKey }) => client.getQueryState(queryKey)?.fetchFailureCount)) cutLine.abort();
  });
  const fetched = cards.map((card) => client.fetchQuery(card as ReturnType<typeof draftQuery>));
  await waitUntil(signal, Promise.allSettled(fetched));
  unsubscribe();
  stop();
}

type CardQuery = ReturnType<typeof draftQuery> | ReturnType<typeof liveCardQuery>;
