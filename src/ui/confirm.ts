import { t } from '@/i18n/locale';
import { showAlert } from '@/platform/alert';

type Question = {
  title: string;
  message: string;
  /** What the button that says yes is called. */
  confirm: string;
  cancel?: string;
  destructive?: boolean;
};

/** Asks before something is done. Whoever leaves the question alone has said no. */
export const confirmAsync = ({ title, message, confirm, cancel, destructive = false }: Question): Promise<boolean> =>
  new Promise((resolve) => {
    showAlert(
      title,
      message,
      [
        { text: cancel ?? t('取消'), style: 'cancel', onPress: () => resolve(false) },
        { text: confirm, style: destructive ? 'destructive' : 'default', onPress: () => resolve(true) },
      ],
      { cancelable: true, onDismiss: () => resolve(false) },
    );
  });

/** Asks whether what was written may go: changes to something, or, when that is new, words that are nowhere yet. */
export const confirmLeave = ({ isNew = false } = {}): Promise<boolean> =>
  confirmAsync({
    title: isNew ? t('放弃已填写的内容？') : t('放弃修改？'),
    message: isNew ? t('填写的内容不会保存。') : t('修改的内容不会保存。'),
    confirm: t('确认放弃'),
    cancel: t('返回'),
    destructive: true,
  });
