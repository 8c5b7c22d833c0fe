import { AccessibilityInfo, Platform } from 'react-native';

/**
 * Hides what vanishes by itself once it has shown for long enough to be read and pressed. Whoever needs more time says
 * so in Android's settings.
 */
export function afterShown(ms: number, hide: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined = setTimeout(hide, ms);
  const stop = () => {
    clearTimeout(timer);
    timer = undefined;
  };
  const giveTime = (wanted: number) => {
    if (timer === undefined || wanted <= ms) return;
    stop();
    timer = setTimeout(hide, wanted);
  };
  if (Platform.OS === 'android') void AccessibilityInfo.getRecommendedTimeoutMillis(ms).then(giveTime, () => {});
  return stop;
}
