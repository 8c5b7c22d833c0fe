import Ionicons from '@expo/vector-icons/Ionicons';
import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { PROJECT_STATUS_LABELS, ProjectStatus } from '@/contracts/spaces';
import { useBackKey } from '@/core/links/back-key';
import { OfflineBanner } from '@/core/socket/offline-banner';
import { LostDrafts } from '@/features/chat/lost-drafts';
import { askAssistant } from '@/features/conversations/ask-assistant.data';
import { AssistantMark } from '@/features/people/avatars/assistant-avatar';
import { isSpaceChat, useProjectsRealtime } from '@/features/space-kit/spaces.data';
import { t } from '@/i18n/locale';
import { color, IconButton, PageHeader, Screen, SearchLine } from '@/ui';
import { TabsBar } from '@/ui/form';
import { createSpace, SpaceList } from './space-list';

/** The third tab: the spaces to which the person belongs. */
export function ProjectsScreen() {
  const client = useQueryClient();
  useProjectsRealtime();
  const [status, setStatus] = useState<ProjectStatus>('active');
  /** Null while the search is closed. */
  const [search, setSearch] = useState<string | null>(null);
  useBackKey(search !== null, () => setSearch(null));
  return (
    <Screen edges={[]}>
      <PageHeader
        title={t('协同')}
        actions={
          <>
            <IconButton
              label={t('搜索协同空间')}
              icon={<Ionicons name="search" size={22} color={color.textPrimary} />}
              onPress={() => setSearch(search === null ? '' : null)}
            />
            <IconButton
              label={t('让助理安排')}
              icon={<AssistantMark size={22} tint={color.textPrimary} />}
              // The blank leaves the cursor where the person's own words begin.
              onPress={() => void askAssistant(`${t('帮我规划一个项目：')} `)}
            />
            <IconButton
              label={t('新建协同空间')}
              icon={<Ionicons name="add" size={26} color={color.textPrimary} />}
              onPress={createSpace}
            />
          </>
        }
      >
        {search !== null && (
          <SearchLine
            value={search}
            onChangeText={setSearch}
            placeholder={t('搜索协同空间')}
            onClose={() => setSearch(null)}
          />
        )}
      </PageHeader>
      <TabsBar
        options={ProjectStatus.options.map((value) => ({ value, label: t(PROJECT_STATUS_LABELS[value]) }))}
        value={status}
        onChange={setStatus}
      />
      <OfflineBanner />
      <LostDrafts isMeant={(id) => isSpaceChat(client, id)} />
      <SpaceList key={status} status={status} search={search ?? ''} onStatus={setStatus} />
    </Screen>
  );
}
