import * as Haptics from 'expo-haptics';

/** A short tick under the finger. Devices that can't vibrate stay still. */
export const tapFeedback = () => void Haptics.impactAsync(Haptics.ImpactFeedbackStyle.Light).catch(() => {});

/** Tells of something that has begun. */
export const newsFeedback = () =>
  void Haptics.notificationAsync(Haptics.NotificationFeedbackType.Success).catch(() => {});
