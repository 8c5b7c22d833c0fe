import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { space } from './tokens';

/** Android's gesture bar sits right at the inset's edge, so that an action above it needs some air. */
export function bottomGap(inset: number, platform: string, min: number = space.xl): number {
  return Math.max(platform === 'android' && inset > 0 ? inset + space.m : inset, min);
}

/** The bottom padding of a row of actions at the bottom of a screen. */
export function useBottomGap(min?: number): number {
  return bottomGap(useSafeAreaInsets().bottom, 'android', min);
}
