import Ionicons from '@expo/vector-icons/Ionicons';
import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import { router } from 'expo-router';
import { useReplaceWithConversation } from '@/core/links/navigation';
import { kindName } from '@/features/messages/kind-name';
import { t } from '@/i18n/locale';
import { ChoicePanel, color } from '@/ui';
import { NEW_WORK_DRAFT_ID } from './titles';

/** Where every new conversation begins. The choice takes the sheet's place. */
export function NewConversationSheet() {
  const replaceWithConversation = useReplaceWithConversation();
  const icon = { size: 22, color: color.accentInk };
  return (
    <ChoicePanel
      label={t('新建对话')}
      choices={[
        {
          icon: <Ionicons name="person-outline" {...icon} />,
          label: kindName('同事对话'),
          onPress: () => router.replace('/chat/new-direct'),
        },
        {
          icon: <Ionicons name="people-outline" {...icon} />,
          label: t('群组对话'),
          onPress: () => router.replace('/chat/new-group'),
        },
        {
          icon: <MaterialCommunityIcons name="cube-outline" {...icon} />,
          label: t('工作对话'),
          onPress: () => replaceWithConversation(NEW_WORK_DRAFT_ID),
        },
      ]}
    />
  );
}
