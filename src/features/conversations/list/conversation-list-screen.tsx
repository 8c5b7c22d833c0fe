import Ionicons from '@expo/vector-icons/Ionicons';
import { router } from 'expo-router';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { normalizeSearchQuery } from '@/contracts/conversations';
import { useBackKey } from '@/core/links/back-key';
import { useTabAgain } from '@/core/links/tab-again';
import { OfflineBanner } from '@/core/socket/offline-banner';
import { RemindersBell } from '@/features/reminders/reminders-bell';
import { t } from '@/i18n/locale';
import { BlurTarget } from '@/platform/blur-view';
import { color, IconButton, PageHeader, SearchLine } from '@/ui';
import { ConversationSearch } from '../search/conversation-search';
import { ConversationList } from './conversation-list';
import { useListLive } from './list-live.data';

/** The chats tab; `above` stands between its header and the list. */
export function ConversationListScreen({ above }: { above?: ReactNode }) {
  useListLive();
  /** Null while search is closed. */
  const [search, setSearch] = useState<string | null>(null);
  const [managing, setManaging] = useState(false);
  const searches = search !== null && normalizeSearchQuery(search) !== '';

  const toggleSearch = () => {
    setManaging(false);
    setSearch(search === null ? '' : null);
  };

  useBackKey(search !== null || managing, () => {
    setManaging(false);
    setSearch(null);
  });

  // The list below the results leads to what is unread.
  useTabAgain(() => setSearch(null));

  return (
    <BlurTarget style={styles.screen}>
      <PageHeader
        title={t('对话')}
        actions={
          <>
            <IconButton
              icon={<Ionicons name="search" size={22} color={color.textPrimary} />}
              label={t('搜索对话、成员、聊天记录')}
              onPress={toggleSearch}
            />
            <RemindersBell />
            <IconButton
              icon={<Ionicons name="add" size={26} color={color.textPrimary} />}
              label={t('新建对话')}
              onPress={() => router.push('/chat/new')}
            />
          </>
        }
      >
        {search !== null && (
          <SearchLine
            value={search}
            onChangeText={setSearch}
            placeholder={t('搜索对话、成员、聊天记录')}
            onClose={toggleSearch}
          />
        )}
      </PageHeader>
      <OfflineBanner />
      <View style={styles.fill}>
        {/* Stays behind the results, so that it is found again as it was left. */}
        <View
          aria-hidden={searches}
          importantForAccessibility={searches ? 'no-hide-descendants' : 'auto'}
          style={styles.fill}
        >
          {above}
          <ConversationList managing={managing} onManage={setManaging} />
        </View>
        {searches && (
          <View style={styles.results}>
            <ConversationSearch text={search ?? ''} />
          </View>
        )}
      </View>
    </BlurTarget>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.bg },
  fill: { flex: 1 },
  results: { ...StyleSheet.absoluteFill, backgroundColor: color.bg },
});
