import { LegendList } from '@legendapp/list/react-native';
import type { ReactElement } from 'react';

/** As high as a line of speech is most often, with who said it. */
const ROW_HEIGHT = 64;

type FollowedListProps<Item> = {
  /** Oldest first; there is one at least. */
  data: readonly Item[];
  keyOf: (item: Item) => string;
  render: (item: Item) => ReactElement;
  padding: number;
  gap: number;
};

/** A list that grows while it is read: it opens at its end, and follows it until the reader scrolls back. */
export const FollowedList = <Item,>({ data, keyOf, render, padding, gap }: FollowedListProps<Item>) => (
  <LegendList
    data={data}
    keyExtractor={keyOf}
    renderItem={({ item }: { item: Item }) => render(item)}
    estimatedItemSize={ROW_HEIGHT}
    initialScrollAtEnd
    maintainScrollAtEnd
    contentContainerStyle={{ padding, gap }}
  />
);
