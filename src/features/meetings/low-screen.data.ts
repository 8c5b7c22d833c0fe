import { useWindowDimensions } from 'react-native';

/** Held sideways, or in half of its screen, the phone has no room below what one looks at. */
export const useIsLow = (): boolean => useWindowDimensions().height < 500;

/** Beside something as wide as the recorder's buttons, words need a phone that is held sideways. */
export function useIsSideways(): boolean {
  const { width, height } = useWindowDimensions();
  return height < 500 && width > 500;
}

/** On a small phone, and with large letters on others, what is said needs the room of what is known already. */
export function useIsShort(): boolean {
  const { height, fontScale } = useWindowDimensions();
  return height / fontScale < 700;
}
