import Ionicons from '@expo/vector-icons/Ionicons';
import { useQueries, useQueryClient } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { PROJECT_STATUS_LABELS, type ProjectCard, ProjectStatus } from '@/contracts/spaces';
import { PillRoom } from '@/core/busy/pill-room';
import { useBackKey } from '@/core/links/back-key';
import { LoadState } from '@/core/query/load-state';
import { OfflineBanner } from '@/core/socket/offline-banner';
import { LostDrafts } from '@/features/chat/lost-drafts';
import { askAssistant } from '@/features/conversations/ask-assistant.data';
import { AssistantMark } from '@/features/people/avatars/assistant-avatar';
import { isSpaceChat, projectsQuery, useProjects, useProjectsRealtime } from '@/features/space-kit/spaces.data';
import { t } from '@/i18n/locale';
import {
  color,
  Empty,
  IconButton,
  NoMatch,
  PageHeader,
  Screen,
  SearchLine,
  space,
  useFromTop,
  usePullToRefresh,
} from '@/ui';
import { TabsBar } from '@/ui/form';
import { SpaceCard } from './space-card';

/** The spaces whose name or description holds the text. */
function searchProjects<Card extends Pick<ProjectCard, 'name' | 'description'>>(
  cards: readonly Card[],
  query: string,
): readonly Card[] {
  const wanted = query.trim().toLowerCase();
  const holds = (text: string | null) => text?.toLowerCase().includes(wanted);
  return wanted ? cards.filter(({ name, description }) => holds(name) || holds(description)) : cards;
}

const create = () => router.push('/project/new');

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
              onPress={create}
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

type SpaceListProps = { status: ProjectStatus; search: string; onStatus: (status: ProjectStatus) => void };

function SpaceList(props: SpaceListProps) {
  const { status, search } = props;
  const projects = useProjects(status);
  const refreshControl = usePullToRefresh(projects.refetch);
  const list = useFromTop(search);
  if (!projects.data) return <LoadState query={projects} />;
  return (
    <FlatList
      ref={list}
      data={searchProjects(projects.data, search)}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => <SpaceCard card={item} />}
      ItemSeparatorComponent={Separator}
      ListEmptyComponent={search.trim() ? <NoMatchHere {...props} /> : <NoSpaces status={status} />}
      ListFooterComponent={PillRoom}
      refreshControl={refreshControl}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      contentContainerStyle={styles.list}
    />
  );
}

/** Says which other state has what is searched. */
function NoMatchHere({ status, search, onStatus }: SpaceListProps) {
  const others = ProjectStatus.options.filter((other) => other !== status);
  const lists = useQueries({ queries: others.map(projectsQuery) });
  const counts = lists.map(({ data = [] }) => searchProjects(data, search).length);
  const other = others[counts.findIndex(Boolean)];
  if (!other) return <NoMatch />;
  const place = t(PROJECT_STATUS_LABELS[other]);
  return <NoMatch elsewhere={{ place, count: counts.find(Boolean)!, onOpen: () => onStatus(other) }} />;
}

const NO_SPACES: Record<ProjectStatus, string> = {
  active: '暂无进行中的协同空间',
  archived: '暂无已归档的协同空间',
  closed: '暂无已关闭的协同空间',
  trashed: '回收站里没有协同空间',
};

function NoSpaces({ status }: { status: ProjectStatus }) {
  const title = t(NO_SPACES[status]);
  if (status !== 'active') return <Empty title={title} />;
  return (
    <Empty
      title={title}
      body={t('定下目标，项目经理 AI 和你一起拆解、分派并跟进')}
      action={{ label: t('新建协同空间'), onPress: create }}
    />
  );
}

const Separator = () => <View style={styles.separator} />;

const styles = StyleSheet.create({
  list: { flexGrow: 1, padding: space.gutter },
  separator: { height: space.l },
});
