import { keepPreviousData, useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { ConversationSearchDto, normalizeSearchQuery } from '@/contracts/conversations';
import { api } from '@/core/http/client';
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

  const search = useQuery({
    queryKey: ['conversation-search', asked],
    queryFn: async () => ConversationSearchDto.parse(await api.get(`/conversations/search?q=${urlPart(asked)}`)),
    enabled: asked !== '',
    staleTime: 30_000,
    placeholderData: keepPreviousData,
    meta: { persist: false },
  });

  const { data, isFetching, isError } = search;
  const settled = asked === query && !isFetching && (isError || data?.query === query);
  return { query, server: data, loading: query !== '' && !settled, failed: settled && isError ? search : null };
}
