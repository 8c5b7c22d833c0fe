import { useIsFocused } from 'expo-router';
import { useEffect, useState } from 'react';
import { type LayoutChangeEvent, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { create } from 'zustand';
import { HIT, space, useBottomGap } from '@/ui';
import { useMeetingCallStore } from './meeting-call';
import { useRecorderStore } from './meeting-recording';
import { isActive, usePhoneCallStore } from './phone-call';

// A pill stands for a call or a recording above all screens but its own. Lists leave room for it at their end, and it
// stands on whatever bar a screen has at its lower edge.

const ABOVE_EDGE = 60;

/** Whether a pill may float, all the while: a list must not grow and shrink with every screen above it. */
function useHasPill(): boolean {
  const isOnPhone = usePhoneCallStore(isActive);
  const isInMeeting = useMeetingCallStore(({ status }) => status !== null);
  const isRecording = useRecorderStore(({ phase, cut }) => phase !== 'idle' || cut !== null);
  return isOnPhone || isInMeeting || isRecording;
}

/** The room that a list above a bar leaves at its end. */
export const usePillRoom = (): number => (useHasPill() ? HIT + 2 * space.m : 0);

/** The same as the last thing in the list. */
export const PillRoom = () => <View style={{ height: usePillRoom() }} />;

/** The bottom padding of a list that reaches down to the screen's edge. */
export function useListGap(min?: number): number {
  const gap = useBottomGap(min);
  const { bottom } = useSafeAreaInsets();
  return useHasPill() ? bottom + ABOVE_EDGE + HIT + space.m : gap;
}

const useFloor = create(() => ({ height: 0 }));

/** How far above the screen's edge the pill stands. */
export function usePillPlace(): number {
  const { bottom } = useSafeAreaInsets();
  return Math.max(bottom + ABOVE_EDGE, useFloor(({ height }) => height) + space.m);
}

/** For the layout of a bar at the lower edge, which the pill must not cover while its screen is in front. */
export function usePillFloor(): (event: LayoutChangeEvent) => void {
  const isFocused = useIsFocused();
  const [height, setHeight] = useState(0);
  useEffect(() => {
    if (!isFocused) return;
    useFloor.setState({ height });
    return () => useFloor.setState({ height: 0 });
  }, [isFocused, height]);
  return ({ nativeEvent }) => setHeight(nativeEvent.layout.height);
}
