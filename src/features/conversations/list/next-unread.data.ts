import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { SectionList, ViewToken } from 'react-native';
import type { ConversationDto } from '@/contracts/conversations';
import { useTabAgain } from '@/core/links/tab-again';
import { announce, HIT } from '@/ui';
import { conversationTitle } from '../titles';
import type { ListSection } from './list-rules';
import { type ChatSection, nextUnread } from './list-sections';

const IN_SIGHT = { itemVisiblePercentThreshold: 100 };
/** Rows are drawn some at a time, and only those that have been can be scrolled to. */
const DRAW_MS = 50;
const MOST_DRAWS = 100;

type Goal = { id: string; draws: number };
const NOWHERE: Goal = { id: '', draws: 0 };

/**
 * Leads to the next unread row out of sight whenever somebody presses the list's tab again, and to the top where there is
 * none. What it gives belongs to the list.
 */
export function useNextUnread(sections: readonly ChatSection[], open: (key: ListSection) => void) {
  const ref = useRef<SectionList<ConversationDto, ChatSection>>(null);
  const inSight = useRef<ReadonlySet<string>>(new Set());
  const [goal, setGoal] = useState(NOWHERE);

  useTabAgain(() => {
    const next = nextUnread(sections, inSight.current);
    if (!next) return ref.current?.getScrollResponder()?.scrollTo({ y: 0, animated: true });
    if (next.section.collapsed) open(next.section.key);
    announce(conversationTitle(next.row));
    setGoal({ id: next.row.id, draws: 0 });
  });

  const approach = useEffectEvent((id: string) => {
    const sectionIndex = sections.findIndex(({ data }) => data.some((row) => row.id === id));
    if (sectionIndex < 0) return;
    // The section's header counts, too.
    const itemIndex = sections[sectionIndex]!.data.findIndex((row) => row.id === id) + 1;
    ref.current?.scrollToLocation({ sectionIndex, itemIndex, viewOffset: HIT, animated: false });
  });
  useEffect(() => approach(goal.id), [goal]);

  return {
    ref,
    viewabilityConfig: IN_SIGHT,
    onViewableItemsChanged: useCallback(({ viewableItems }: { viewableItems: ViewToken<ConversationDto>[] }) => {
      inSight.current = new Set(viewableItems.map(({ item }) => item.id));
    }, []),
    onScrollToIndexFailed() {
      ref.current?.getScrollResponder()?.scrollToEnd({ animated: false });
      if (goal.draws < MOST_DRAWS) setTimeout(setGoal, DRAW_MS, ({ id, draws }: Goal) => ({ id, draws: draws + 1 }));
    },
    /** Whoever scrolls on the way there goes on by themselves. */
    onScrollBeginDrag: () => setGoal(NOWHERE),
  };
}
