import { type ReactNode, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { color } from '@/ui';
import type { RowAction } from './list-rules';
import { SWIPE_ACTION_WIDTH, SwipeActions } from './swipe-actions';

/** How much further the finger travels than the row. */
const FRICTION = 1.5;
/** A row let go beyond it opens, or closes again. */
const THRESHOLD = 40;
/** Seconds for which a flick counts on after the finger has left. */
const TOSS = 0.05;
const SETTLING = { duration: 220, easing: Easing.out(Easing.cubic) };

export type SwipeHandle = { close: () => void };

type SwipeableRowProps = {
  actions: RowAction[];
  onAction: (action: RowAction) => void;
  /** Whoever holds the handle of an open row can close it. */
  onWillOpen: (handle: SwipeHandle) => void;
  /** Gets whether the row has been moved: the end of a drag with the mouse must not press it. */
  children: (moved: boolean) => ReactNode;
};

/**
 * A row that a leftward swipe moves off its buttons. The gesture library has one too, which swipes to both sides;
 * a list full of those takes noticeably longer to draw.
 */
export function SwipeableRow({ actions, onAction, onWillOpen, children }: SwipeableRowProps) {
  const width = SWIPE_ACTION_WIDTH * actions.length;
  const offset = useSharedValue(0);
  const grabbedAt = useSharedValue(0);
  // The buttons exist only while they can be seen, for the sake of speed and of screen readers.
  const [moved, setMoved] = useState(false);
  const [handle] = useState<SwipeHandle>(() => ({
    close: () => offset.set(withTiming(0, SETTLING, (finished) => finished && scheduleOnRN(setMoved, false))),
  }));

  const onRelease = (open: boolean) => {
    if (!open) return handle.close();
    offset.set(withTiming(-width, SETTLING));
    onWillOpen(handle);
  };
  const swipe = Gesture.Pan()
    .withTestId('row')
    .activeOffsetX([-10, 10])
    .onStart(() => {
      grabbedAt.set(offset.get());
      scheduleOnRN(setMoved, true);
    })
    .onUpdate(({ translationX }) => {
      offset.set(Math.min(0, Math.max(-width, grabbedAt.get() + translationX / FRICTION)));
    })
    .onEnd(({ translationX, velocityX }) => {
      const travel = (translationX + TOSS * velocityX) / FRICTION;
      scheduleOnRN(onRelease, grabbedAt.get() === 0 ? travel < -THRESHOLD : travel < THRESHOLD);
    });
  const slide = useAnimatedStyle(() => ({ transform: [{ translateX: offset.get() }] }));

  const press = (action: RowAction) => {
    handle.close();
    onAction(action);
  };

  return (
    <GestureDetector gesture={swipe} touchAction="pan-y">
      <View style={styles.row}>
        {moved && (
          <View style={styles.strip}>
            <SwipeActions actions={actions} onPress={press} />
          </View>
        )}
        <Animated.View style={[styles.cover, slide]}>
          {children(moved)}
          {moved && <Pressable aria-hidden tabIndex={-1} onPress={handle.close} style={StyleSheet.absoluteFill} />}
        </Animated.View>
      </View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({
  row: { overflow: 'hidden' },
  strip: { position: 'absolute', top: 0, bottom: 0, right: 0, flexDirection: 'row' },
  cover: { backgroundColor: color.bg },
});
