import { t } from '@/i18n/locale';

/** What a message needs to open its actions, also for those who can't hold a finger on it. */
export const longPress = (open: (() => void) | undefined) =>
  open && {
    delayLongPress: 400,
    onLongPress: open,
    ...spokenLongPress(open),
  };

/** The same for screen readers alone, where the view that is held is no element of theirs. */
export const spokenLongPress = (open: (() => void) | undefined) =>
  open && {
    accessibilityActions: [{ name: 'longpress', label: t('更多操作') }],
    onAccessibilityAction: open,
  };
