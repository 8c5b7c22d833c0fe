import { Alert } from 'react-native';

export type AlertButton = { text: string; style?: 'default' | 'cancel' | 'destructive'; onPress?: () => void };
export type AlertOptions = { cancelable?: boolean; onDismiss?: () => void };
export type PendingAlert = { title: string; message?: string; buttons: AlertButton[]; options: AlertOptions };

/** Shows the system's alert. Tapping outside closes it only when it is cancelable. */
export function showAlert(title: string, message?: string, buttons?: AlertButton[], options?: AlertOptions): void {
  Alert.alert(title, message, buttons, options);
}

/** The system draws its own alerts, so that there is never one to draw here. */
export const alertStore = {
  current: (): PendingAlert | null => null,
  subscribe: (_: () => void) => () => {},
  close() {},
};
