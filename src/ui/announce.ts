import { AccessibilityInfo } from 'react-native';

/** Says something to whoever uses a screen reader, once; nothing shows. */
export const announce = (text: string): void => AccessibilityInfo.announceForAccessibility(text);
