import { keepPreviousData, useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { ConversationSearchDto, normalizeSearchQuery } from '@/contracts/conversations';
import { api } from '@/core/http/client';
import { useKeptFresh } from '@/core/query/kept-fresh';
import { urlPart } from '@/core/url-part';

/** The pause in the typing after which the site is asked. */
export const SEARCH_DEBOUNCE_MS = 280;

/** What the site finds for a text. `server` may still answer the query before; `buildSearchSections` sorts that out. */
export function useConversationSearch(text: string) {
  const query = normalizeSearchQuery(text);
  const [asked, setAsked] = useState('');
  useEffect(() => {
    const timer = setTimeout(() => setAsked(query), SEARCH_DEBOUNCE_MS);
    return () => clearTimeout(timer);
  }, [query]);

  const queryKey = ['conversation-search', asked];
  // Whoever comes back from what was found may have left it, or said something there.
  useKeptFresh(queryKey, () => false, { oldAfterMs: 0 });
  const search = useQuery({
    queryKey,
    queryFn: () => api.get(`/conversations/search?q=${urlPart(asked)}`, () => ConversationSearchDto),
    enabled: asked !== '',
    staleTime: 30_000,
    placeholderData: keepPreviousData,
    meta: { persist: false },
  });

  const { data, isFetching, isError } = search;
  const settled = asked === query && (data?.query === query || (isError && !isFetching));
  return { query, server: data, loading: query !== '' && !settled, failed: settled && isError ? search : null };
}
