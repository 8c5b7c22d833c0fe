import { type ReactNode, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Swipeable, { type SwipeableMethods } from 'react-native-gesture-handler/ReanimatedSwipeable';
import { color } from '@/ui';
import type { RowAction } from './list-rules';
import { SWIPE_ACTION_WIDTH, SwipeActions } from './swipe-actions';

export type SwipeHandle = Pick<SwipeableMethods, 'close'>;

type SwipeableRowProps = {
  actions: RowAction[];
  onAction: (action: RowAction) => void;
  /** Whoever holds the handle of an open row can close it. */
  onWillOpen: (handle: SwipeHandle) => void;
  /** Gets whether the row has been moved: the end of a drag with the mouse must not press it. */
  children: (moved: boolean) => ReactNode;
};

/** A row that a leftward swipe moves off its buttons. */
export function SwipeableRow({ actions, onAction, onWillOpen, children }: SwipeableRowProps) {
  const row = useRef<SwipeableMethods>(null);
  // Buttons under a closed row would cost every row its drawing and meet a screen reader's finger.
  const [uncovered, setUncovered] = useState(false);

  const press = (action: RowAction) => {
    row.current?.close();
    onAction(action);
  };

  return (
    <Swipeable
      ref={row}
      friction={1.5}
      rightThreshold={40}
      overshootRight={false}
      onSwipeableOpenStartDrag={() => setUncovered(true)}
      onSwipeableWillOpen={() => row.current && onWillOpen(row.current)}
      onSwipeableClose={() => setUncovered(false)}
      renderRightActions={() => (
        <View style={[styles.strip, { width: SWIPE_ACTION_WIDTH * actions.length }]}>
          {uncovered && <SwipeActions actions={actions} onPress={press} />}
        </View>
      )}
      childrenContainerStyle={styles.cover}
    >
      {children(uncovered)}
    </Swipeable>
  );
}

const styles = StyleSheet.create({
  strip: { flexDirection: 'row' },
  cover: { backgroundColor: color.bg },
});
