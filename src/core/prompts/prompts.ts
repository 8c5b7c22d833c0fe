import { create } from 'zustand';
import { t } from '@/i18n/locale';
import { showAlert } from '@/platform/alert';
import { windowOnScreen } from '@/ui';

/** Why a permission is about to be asked for. */
export type Rationale = {
  icon: 'microphone' | 'notifications';
  title: string;
  body: string;
  confirm: string;
  dismiss: string;
};

type PromptState = {
  /** How many hosts are there to show anything. */
  hosts: number;
  rationale: (Rationale & { resolve: (confirmed: boolean) => void }) | null;
};

export const usePrompts = create<PromptState>(() => ({ hosts: 0, rationale: null }));

/** Counts one more host, until the returned function is called. */
export function addPromptHost(): () => void {
  usePrompts.setState(({ hosts }) => ({ hosts: hosts + 1 }));
  return () => usePrompts.setState(({ hosts }) => ({ hosts: hosts - 1 }));
}

/** Explains what a permission is for; whether to ask the system for it now. */
export function askRationale(request: Rationale): Promise<boolean> {
  const { hosts, rationale } = usePrompts.getState();
  // A second sheet can't lie above another one, but an alert of the system can.
  if (!hosts || (windowOnScreen() && !rationale)) return askInAlert(request);
  answerRationale(false);
  return new Promise((resolve) => usePrompts.setState({ rationale: { ...request, resolve } }));
}

export function answerRationale(confirmed: boolean): void {
  const { rationale } = usePrompts.getState();
  usePrompts.setState({ rationale: null });
  rationale?.resolve(confirmed);
}

const askInAlert = ({ title, body, dismiss, confirm }: Rationale): Promise<boolean> =>
  new Promise((resolve) => {
    const buttons = [
      { text: dismiss, style: 'cancel' as const, onPress: () => resolve(false) },
      { text: confirm, onPress: () => resolve(true) },
    ];
    showAlert(title, body, buttons, { cancelable: true, onDismiss: () => resolve(false) });
  });

/** Says that a permission can only be given in the system's settings now. */
export function explainBlocked(title: string, message: string, onOpenSettings: () => void): void {
  showAlert(title, message, [
    { text: t('取消'), style: 'cancel' },
    { text: t('去设置'), onPress: onOpenSettings },
  ]);
}
