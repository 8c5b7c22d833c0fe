import { useWindowDimensions } from 'react-native';

/** Held sideways, the phone has room only beside what one looks at, not below. */
export const useIsLow = (): boolean => useWindowDimensions().height < 500;
