import { t } from '@/i18n/locale';

/** What a message needs to open its actions, also for those who can't hold a finger on it. */
export const longPress = (open: (() => void) | undefined) =>
  open && {
    delayLongPress: 400,
    onLongPress: open,
    accessibilityActions: [{ name: 'longpress', label: t('更多操作') }],
    onAccessibilityAction: open,
  };
