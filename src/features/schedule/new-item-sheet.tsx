import Ionicons from '@expo/vector-icons/Ionicons';
import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import { router } from 'expo-router';
import { t } from '@/i18n/locale';
import { ChoicePanel, color } from '@/ui';

/** What to put into the calendar, on a day if one is given. The choice takes the sheet's place. */
export function NewItemSheet({ day }: { day?: string }) {
  const icon = { size: 22, color: color.accentInk };
  const params = day ? { day } : {};
  return (
    <ChoicePanel
      label={t('新建')}
      choices={[
        {
          icon: <MaterialCommunityIcons name="calendar-plus-outline" {...icon} />,
          label: t('新建日程'),
          onPress: () => router.replace({ pathname: '/schedules/new', params }),
        },
        {
          icon: <Ionicons name="people-outline" {...icon} />,
          label: t('新建会议'),
          onPress: () => router.replace({ pathname: '/meetings/new', params }),
        },
      ]}
    />
  );
}
