import Ionicons from '@expo/vector-icons/Ionicons';
import { router, Stack } from 'expo-router';
import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { TaskStatusEnum } from '@/contracts/tasks';
import { useListGap } from '@/core/busy/pill-room';
import { StrandedText } from '@/core/form/stranded-text';
import { shownOf } from '@/core/query/load-state';
import { useProject, useProjectRealtime, useProjectTasks } from '@/features/space-kit/spaces.data';
import { taskStatusLabel } from '@/features/tasks/task-rules';
import { t } from '@/i18n/locale';
import { color, Empty, IconButton, SortedRow, SortsItself, space, useFromTop, usePullToRefresh } from '@/ui';
import { FilterChip } from '@/ui/form';
import { SpaceState } from '../space-page';
import { newTaskPlace } from './new-space-task.data';
import { SpaceTaskCard } from './task-card';
import { filterTasks, taskOwners } from './task-list-rules';

const NO_FILTER = { assigneeId: '', status: '' };

/** All tasks of a space. */
export function SpaceTasksScreen({ id }: { id: string }) {
  useProjectRealtime(id);
  const { data: project } = useProject(id);
  const tasks = useProjectTasks(id);
  const refreshControl = usePullToRefresh(tasks.refetch);
  const paddingBottom = useListGap();
  const [filter, setFilter] = useState(NO_FILTER);
  const list = useFromTop(filter.assigneeId, filter.status);
  const add = () => router.push({ pathname: '/project/[id]/new-task', params: { id } });
  const shown = shownOf(tasks);
  if (!shown) return <SpaceState query={tasks} />;
  const isActive = project?.status === 'active';
  const rows = shown.items;
  const filtered = filterTasks(rows, filter);
  const owners = taskOwners(rows).map((owner) => ({ value: owner.id, label: owner.name }));
  const statuses = TaskStatusEnum.options.map((value) => ({ value, label: t(taskStatusLabel(value) ?? '') }));
  return (
    <>
      <Stack.Screen
        options={{
          headerRight: isActive
            ? () => (
                <IconButton
                  label={t('新建任务')}
                  icon={<Ionicons name="add" size={24} color={color.textPrimary} />}
                  onPress={add}
                />
              )
            : undefined,
        }}
      />
      <View style={styles.filters}>
        <FilterChip
          style={styles.filter}
          label={t('负责人')}
          all={t('全部负责人')}
          options={owners}
          value={filter.assigneeId}
          onChange={(assigneeId) => setFilter({ ...filter, assigneeId })}
        />
        <FilterChip
          style={styles.filter}
          label={t('状态')}
          all={t('全部状态')}
          options={statuses}
          value={filter.status}
          onChange={(status) => setFilter({ ...filter, status })}
        />
      </View>
      <SortsItself order={filtered.map(({ id }) => id)} wanted={filter}>
        <FlatList
          ref={list}
          data={filtered}
          keyExtractor={(task) => task.id}
          renderItem={({ item }) => (
            <SortedRow id={item.id}>
              <SpaceTaskCard task={item} />
            </SortedRow>
          )}
          ListHeaderComponent={project && !isActive ? <StrandedText at={newTaskPlace(id)} style={styles.left} /> : null}
          ItemSeparatorComponent={Separator}
          ListEmptyComponent={
            rows.length ? (
              <Empty
                title={t('暂无符合条件的任务')}
                action={{ label: t('查看全部'), onPress: () => setFilter(NO_FILTER) }}
              />
            ) : (
              <Empty title={t('暂无任务')} action={isActive ? { label: t('新建任务'), onPress: add } : undefined} />
            )
          }
          refreshControl={refreshControl}
          contentContainerStyle={[styles.list, { paddingBottom }]}
        />
      </SortsItself>
    </>
  );
}

const Separator = () => <View style={styles.separator} />;

const styles = StyleSheet.create({
  filters: {
    flexDirection: 'row',
    gap: space.m,
    paddingHorizontal: space.gutter,
    paddingVertical: space.m,
    backgroundColor: color.surface,
  },
  filter: { flex: 1, borderColor: color.border },
  list: { flexGrow: 1, padding: space.gutter },
  left: { marginBottom: space.m },
  separator: { height: space.m },
});
