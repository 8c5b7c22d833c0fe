export type AlertButton = { text: string; style?: 'default' | 'cancel' | 'destructive'; onPress?: () => void };
export type AlertOptions = { cancelable?: boolean; onDismiss?: () => void };
export type PendingAlert = { title: string; message?: string; buttons: AlertButton[]; options: AlertOptions };

let queue: PendingAlert[] = [];
const listeners = new Set<() => void>();
const notify = () => {
  for (const listener of [...listeners]) listener();
};

/** Asks the kit's dialog host to show an alert, since the browser's own ones would block the page. */
export function showAlert(title: string, message?: string, buttons?: AlertButton[], options: AlertOptions = {}): void {
  queue = [...queue, { title, message, buttons: buttons?.length ? buttons : [{ text: 'OK' }], options }];
  notify();
}

/** Whether an alert waits for an answer: like any window of its own it covers every screen. */
export const alertOnScreen = (): boolean => queue.length > 0;

/** The alerts waiting to be drawn, read by the kit's dialog host. */
export const alertStore = {
  current: (): PendingAlert | null => queue[0] ?? null,
  subscribe(listener: () => void) {
    listeners.add(listener);
    return () => {
      listeners.delete(listener);
    };
  },
  close() {
    queue = queue.slice(1);
    notify();
  },
};

/** Closes what waits for an answer, as if somebody had tapped outside. */
export function closeAlerts(): void {
  const left = queue;
  queue = [];
  notify();
  for (const { options } of left) options.onDismiss?.();
}
