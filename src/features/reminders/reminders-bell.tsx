import Ionicons from '@expo/vector-icons/Ionicons';
import { router } from 'expo-router';
import { t } from '@/i18n/locale';
import { color, IconButton, spoken } from '@/ui';
import { useReminderEvents, useUnreadReminderCount } from './reminders.data';

/** Leads to the reminders and says whether any is unread. */
export function RemindersBell() {
  useReminderEvents();
  const unread = useUnreadReminderCount();
  return (
    <IconButton
      icon={<Ionicons name="notifications-outline" size={22} color={color.textPrimary} />}
      label={spoken(t('提醒'), unread > 0 && t('{n} 条未读', { n: unread }))}
      badge={unread > 0}
      onPress={() => router.push('/reminders')}
    />
  );
}
