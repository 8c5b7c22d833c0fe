import { requireOptionalNativeModule } from 'expo';
import { Alert } from 'react-native';
import { getAppActivity } from './app-state';
import { untilInFront } from './until-in-front';

export type AlertButton = { text: string; style?: 'default' | 'cancel' | 'destructive'; onPress?: () => void };
export type AlertOptions = { cancelable?: boolean; onDismiss?: () => void };

const dialogs = requireOptionalNativeModule<{ dismiss: () => Promise<void> }>('Dialogs');

let open = 0;

/** Whether an alert waits for an answer: like any window of its own it covers every screen. */
export const alertOnScreen = (): boolean => open > 0;

const closing = (then?: () => void) => () => {
  open -= 1;
  then?.();
};

/** Shows the system's alert. Tapping outside closes it only when it is cancelable. */
export function showAlert(
  title: string,
  message?: string,
  buttons: AlertButton[] = [{ text: 'OK' }],
  options: AlertOptions = {},
): void {
  open += 1;
  const counted = buttons.map((button) => ({ ...button, onPress: closing(button.onPress) }));
  const show = () => Alert.alert(title, message, counted, { ...options, onDismiss: closing(options.onDismiss) });
  // Behind another app React Native would forget it, and whoever asked would wait for ever.
  if (getAppActivity() === 'active') show();
  else void untilInFront().then(show);
}

/** Closes what waits for an answer, as if somebody had tapped outside. */
export function closeAlerts(): void {
  if (open > 0) dialogs?.dismiss().catch(() => {});
}
