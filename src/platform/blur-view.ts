/** Blurs what lies behind it; devices that can't show a light veil instead. */
export { BlurView } from 'expo-blur';
