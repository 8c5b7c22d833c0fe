import { useWindowDimensions } from 'react-native';

/** Held sideways, the phone has room only beside what one looks at, not below. A half of its screen is as low, but narrow. */
export function useIsLow(): boolean {
  const { width, height } = useWindowDimensions();
  return height < 500 && width > 500;
}

/** On a small phone, and with large letters on others, what is said needs the room of what is known already. */
export function useIsShort(): boolean {
  const { height, fontScale } = useWindowDimensions();
  return height / fontScale < 700;
}
