import { useNavigation } from 'expo-router';
import { usePreventRemove } from 'expo-router/react-navigation';
import { useRef } from 'react';
import { t } from '@/i18n/locale';
import { confirmAsync } from '@/ui';

/** Asks whether what was written may go. */
export const confirmLeave = (): Promise<boolean> =>
  confirmAsync({
    title: t('放弃修改？'),
    message: t('修改的内容不会保存。'),
    confirm: t('确认放弃'),
    cancel: t('返回'),
    destructive: true,
  });

/** Asks before a screen goes with what was written on it. What it gives lets the next leaving pass, after a save. */
export function useLeaveGuard(hasChanges: boolean): () => void {
  const navigation = useNavigation();
  const isSaved = useRef(false);
  usePreventRemove(hasChanges, ({ data: { action } }) => {
    const leave = () => navigation.dispatch(action);
    if (isSaved.current) return leave();
    void confirmLeave().then((isSure) => isSure && leave());
  });
  return () => {
    isSaved.current = true;
  };
}
