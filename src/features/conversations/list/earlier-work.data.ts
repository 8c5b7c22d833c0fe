import { useState } from 'react';
import type { ConversationDto } from '@/contracts/conversations';
import { useAllConversations } from '../conversations.data';
import { buildSections } from './list-rules';
import { earlierIn } from './list-sections';

export type EarlierWorkState = 'offer' | 'loading' | 'none' | 'failed' | 'shown';

/** The work conversations of long ago, which are fetched when somebody asks for them. */
export function useEarlierWork(list: readonly ConversationDto[]) {
  const [shown, setShown] = useState(false);
  const { data, isError, refetch } = useAllConversations(shown);
  const rows = shown ? earlierIn(data, list) : [];

  const state = (): EarlierWorkState => {
    if (!shown) return 'offer';
    if (isError) return 'failed';
    if (!data) return 'loading';
    return buildSections(rows).work.length ? 'shown' : 'none';
  };

  return {
    rows,
    state: state(),
    show: () => setShown(true),
    hide: () => setShown(false),
    retry: () => void refetch(),
    /** Fetches anew what is on the screen. */
    refresh: async () => void (shown && (await refetch())),
  };
}
