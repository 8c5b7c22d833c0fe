import { useQueries } from '@tanstack/react-query';
import { router } from 'expo-router';
import { FlatList, StyleSheet, View } from 'react-native';
import { PROJECT_STATUS_LABELS, type ProjectCard, ProjectStatus } from '@/contracts/spaces';
import { PillRoom } from '@/core/busy/pill-room';
import { useHitsAloud } from '@/core/query/hits-aloud';
import { LoadState, shownList } from '@/core/query/load-state';
import { projectsQuery, useProjects } from '@/features/space-kit/spaces.data';
import { t } from '@/i18n/locale';
import { keepsWriting } from '@/platform/text-field';
import { Empty, NoMatch, SortedRow, SortsItself, space, useFromTop, usePullToRefresh } from '@/ui';
import { SpaceCard } from './space-card';

export const createSpace = () => router.push('/project/new');

/** The spaces whose name or description holds the text. */
function searchProjects<Card extends Pick<ProjectCard, 'name' | 'description'>>(
  cards: readonly Card[],
  query: string,
): readonly Card[] {
  const wanted = query.trim().toLowerCase();
  const holds = (text: string | null) => text?.toLowerCase().includes(wanted);
  return wanted ? cards.filter(({ name, description }) => holds(name) || holds(description)) : cards;
}

type SpaceListProps = { status: ProjectStatus; search: string; onStatus: (status: ProjectStatus) => void };

/** The spaces of one state, as far as they fit what is searched. */
export function SpaceList(props: SpaceListProps) {
  const { status, search } = props;
  const projects = useProjects(status);
  const refreshControl = usePullToRefresh(projects.refetch);
  const list = useFromTop(search);
  const shown = shownList(projects);
  const found = shown && searchProjects(shown, search);
  useHitsAloud(search, found?.length ?? null);
  if (!found) return <LoadState query={projects} />;
  return (
    <SortsItself order={found.map(({ id }) => id)}>
      <FlatList
        ref={list}
        data={found}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <SortedRow id={item.id}>
            <SpaceCard card={item} />
          </SortedRow>
        )}
        ItemSeparatorComponent={Separator}
        ListEmptyComponent={search.trim() ? <NoMatchHere {...props} /> : <NoSpaces status={status} />}
        ListFooterComponent={PillRoom}
        refreshControl={refreshControl}
        {...keepsWriting}
        contentContainerStyle={styles.list}
      />
    </SortsItself>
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
      action={{ label: t('新建协同空间'), onPress: createSpace }}
    />
  );
}

const Separator = () => <View style={styles.separator} />;

const styles = StyleSheet.create({
  list: { flexGrow: 1, padding: space.gutter },
  separator: { height: space.l },
});
