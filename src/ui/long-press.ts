import { t } from '@/i18n/locale';
import { ignoreLift } from '@/platform/lifted-finger';
import { opensByMenuKey } from '@/platform/menu-key';

/** What is held to open what can be done with it, and is read piece by piece: one of the pieces takes `spokenLongPress`. */
export const held = (open: (() => void) | undefined) =>
  open && {
    delayLongPress: 400,
    onLongPress: () => {
      ignoreLift();
      open();
    },
    ...opensByMenuKey(open),
  };

/** The same for screen readers alone, where the view that is held is no element of theirs. */
export const spokenLongPress = (open: (() => void) | undefined) =>
  open && {
    accessibilityActions: [{ name: 'longpress', label: t('更多操作') }],
    onAccessibilityAction: open,
  };

/** What is held to open what can be done with it, also by those who can't hold a finger on it. */
export const longPress = (open: (() => void) | undefined) => open && { ...held(open), ...spokenLongPress(open) };
