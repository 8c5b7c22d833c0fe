import type { UseQueryResult } from '@tanstack/react-query';
import { router } from 'expo-router';
import { type ReactElement, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { PillRoom } from '@/core/busy/pill-room';
import { useHitsAloud } from '@/core/query/hits-aloud';
import { LoadState, RestFailure, shownList } from '@/core/query/load-state';
import { isWhole } from '@/core/query/stored-part';
import { useDebounced } from '@/core/query/use-debounced';
import { useSession } from '@/core/session/session';
import { t, tOf } from '@/i18n/locale';
import { keepsWriting } from '@/platform/text-field';
import { Empty, NoMatch, SortedRow, SortsItself, space, Text, useFromTop, usePullToRefresh } from '@/ui';
import { TabsBar } from '@/ui/form';
import { REQUEST_STATUS_FILTERS, requestRows, requestStatusLabel } from '../request/request-rules';
import { useTabFilters } from '../task-filters.data';
import {
  isFiltered,
  listQuery,
  RELATION_TABS,
  rowsForTab,
  statusOptions,
  type TaskFilter,
  type TaskTab,
  tabOf,
  taskStatusLabel,
} from '../task-rules';
import { useTaskList, useTaskRequests, useWaitingCount } from '../tasks.data';
import { FilterBar } from './filter-bar';
import { RequestRow, TaskRow } from './rows';

const ROWS_IN_VIEW = 6;
/** The screen, and three above and below it: the rows are tall and hold much. */
const SCREENS_DRAWN = 7;

/** The tasks that the person has to do with, and the requests for more. */
export function TaskList() {
  const [tab, setTab] = useState<TaskTab>('assigned_to_me');
  const { filterOf, setFilter } = useTabFilters();
  const waiting = useWaitingCount();
  const list = {
    filter: filterOf(tab),
    onFilter: (patch: Partial<TaskFilter>) => setFilter(tab, patch),
    onFind: (next: TaskTab, keyword: string) => {
      setFilter(next, { keyword, status: '' });
      setTab(next);
    },
  };
  return (
    <>
      <TabsBar
        options={RELATION_TABS.map(({ value, label }) => ({
          value,
          label: tOf('tab', label),
          dot: value === 'requests' && waiting > 0,
        }))}
        value={tab}
        onChange={setTab}
      />
      {tab === 'requests' ? (
        <RequestList {...list} waiting={waiting} />
      ) : (
        // Another tab begins with its own words, not with those that were just typed here.
        <Tasks key={tab} {...list} relation={tab} />
      )}
    </>
  );
}

const newTask = () => ({ label: t('新建任务'), onPress: () => router.push('/tasks/new') });

type ListProps = {
  filter: TaskFilter;
  onFilter: (patch: Partial<TaskFilter>) => void;
  /** Looks for the same words in a tab, whatever their state. */
  onFind: (tab: TaskTab, keyword: string) => void;
};

function Tasks({ relation, filter, onFilter, onFind }: ListProps & { relation: Exclude<TaskTab, 'requests'> }) {
  const keyword = useDebounced(filter.keyword);
  const wanted = { ...filter, keyword };
  const tasks = useTaskList(listQuery(relation, wanted));
  const rows = rowsForTab(tasks.data ?? [], relation);
  useHitsAloud(keyword, tasks.data && !tasks.isPlaceholderData ? rows.length : null);
  return (
    <>
      <FilterBar
        filter={filter}
        onFilter={onFilter}
        placeholder={t('搜索任务关键词')}
        statuses={statusOptions(relation)}
        labelOf={taskStatusLabel}
      />
      <Rows
        query={tasks}
        filter={filter}
        rows={rows}
        renderRow={(task) => <TaskRow task={task} />}
        empty={
          isFiltered(wanted) ? (
            <NoMatchHere tab={relation} filter={wanted} onFind={onFind} />
          ) : (
            <Empty title={t('暂无任务')} action={relation === 'ended' ? undefined : newTask()} />
          )
        }
        foot={t('共 {n} 个任务', { n: rows.length })}
      />
    </>
  );
}

function RequestList({ filter, onFilter, onFind, waiting }: ListProps & { waiting: number }) {
  const { data: session } = useSession();
  const me = session?.employeeId;
  const requests = useTaskRequests();
  const rows = requestRows(requests.data ?? [], me, filter);
  useHitsAloud(filter.keyword, requests.data ? rows.length : null);
  return (
    <>
      <FilterBar
        filter={filter}
        onFilter={onFilter}
        placeholder={t('搜索请求关键词')}
        statuses={REQUEST_STATUS_FILTERS}
        labelOf={requestStatusLabel}
      />
      <Rows
        query={requests}
        filter={filter}
        rows={rows}
        renderRow={(request) => <RequestRow request={request} me={me} />}
        empty={
          isFiltered(filter) ? (
            <NoMatchHere tab="requests" filter={filter} onFind={onFind} />
          ) : (
            <Empty title={t('暂无任务请求')} body={t('发起协作任务后，请求会出现在这里。')} action={newTask()} />
          )
        }
        foot={t('共 {n} 条请求 · 待我处理 {m}', { n: rows.length, m: waiting })}
      />
    </>
  );
}

type NoMatchHereProps = { tab: TaskTab; filter: TaskFilter; onFind: ListProps['onFind'] };

/** Says what hides what is looked for: the state that is chosen here, or else the tab. */
function NoMatchHere({ tab, filter: { keyword, status }, onFind }: NoMatchHereProps) {
  const { data: session } = useSession();
  const wanted = { keyword, status: '' };
  const isSearch = keyword.trim() !== '';
  // Over the years there are thousands, and the tab's own list is there already.
  const isHere = !isSearch && tab !== 'requests';
  const { data: tasks = [] } = useTaskList(listQuery(isHere ? tab : 'ended', wanted), isHere || isSearch);
  const { data: requests = [] } = useTaskRequests();
  const countIn = (place: TaskTab) =>
    place === 'requests'
      ? requestRows(requests, session?.employeeId, wanted).length
      : tasks.filter((task) => tabOf(task) === place).length;
  const places = [
    ...(status ? [{ value: tab, label: '全部状态' }] : []),
    ...(isSearch ? RELATION_TABS.filter(({ value }) => value !== tab) : []),
  ];
  const found = places.find(({ value }) => countIn(value) > 0);
  if (!found) return <NoMatch />;
  const { value, label } = found;
  return (
    <NoMatch elsewhere={{ place: tOf('tab', label), count: countIn(value), onOpen: () => onFind(value, keyword) }} />
  );
}

type RowsProps<Row> = {
  query: UseQueryResult<Row[]>;
  filter: TaskFilter;
  rows: readonly Row[];
  renderRow: (row: Row) => ReactElement;
  empty: ReactElement;
  /** Counts the rows; shows unless there may be more of them. */
  foot: string;
};

function Rows<Row extends { id: string }>({ query, filter, rows, renderRow, empty, foot }: RowsProps<Row>) {
  const refreshControl = usePullToRefresh(query.refetch);
  const list = useFromTop(filter.keyword, filter.status);
  if (!shownList(query)) return <LoadState query={query} />;
  return (
    <SortsItself order={rows.map(({ id }) => id)} wanted={filter.status}>
      <FlatList
        ref={list}
        data={rows}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => <SortedRow id={item.id}>{renderRow(item)}</SortedRow>}
        ItemSeparatorComponent={Separator}
        ListEmptyComponent={empty}
        ListFooterComponent={
          <>
            {rows.length > 0 && isWhole(query) && (
              <Text variant="label" tone="tertiary" style={styles.foot}>
                {foot}
              </Text>
            )}
            <RestFailure query={query} />
            <PillRoom />
          </>
        }
        refreshControl={refreshControl}
        initialNumToRender={ROWS_IN_VIEW}
        windowSize={SCREENS_DRAWN}
        {...keepsWriting}
        contentContainerStyle={styles.list}
      />
    </SortsItself>
  );
}

const Separator = () => <View style={styles.separator} />;

const styles = StyleSheet.create({
  list: { flexGrow: 1, paddingHorizontal: space.gutter, paddingBottom: space.l },
  separator: { height: space.m },
  foot: { paddingVertical: space.l, textAlign: 'center' },
});
