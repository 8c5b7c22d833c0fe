import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { TaskDetailDto } from '@/contracts/tasks';
import { Timeline } from '@/features/work/detail/history';
import { opLogText } from '@/features/work/detail/op-log-text';
import { useWorkRealtime } from '@/features/work/refresh.data';
import { isMissing } from '@/features/work/refusals';
import { t } from '@/i18n/locale';
import { KeyboardAvoidingView } from '@/platform/keyboard';
import { Empty, ErrorState, Loading, space, useBottomGap } from '@/ui';
import { Card, TabsBar } from '@/ui/form';
import { formatTime, isTerminal } from '../task-rules';
import { taskPath, useTask } from '../tasks.data';
import { Thread } from '../thread';
import { TaskFacts } from './task-facts';
import { TaskHead } from './task-head';

export function TaskDetail({ id }: { id: string }) {
  useWorkRealtime();
  const { data: task, error, refetch } = useTask(id);
  // The device may still hold what the site has deleted.
  if (isMissing(error)) return <Empty title={t('该任务不存在或你无权查看')} />;
  if (task) return <TaskBody task={task} />;
  return error ? <ErrorState message={t('任务详情加载失败')} onRetry={() => void refetch()} /> : <Loading />;
}

type Tab = 'detail' | 'communications' | 'logs';

function TaskBody({ task }: { task: TaskDetailDto }) {
  const [tab, setTab] = useState<Tab>('detail');
  const bottom = useBottomGap();
  return (
    <KeyboardAvoidingView behavior="padding" style={styles.fill}>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        contentContainerStyle={[styles.page, { paddingBottom: bottom }]}
      >
        <TaskHead task={task} />
        <Card padded={false}>
          <TabsBar<Tab>
            tabs={[
              { key: 'detail', label: t('详情') },
              { key: 'communications', label: t('沟通记录') },
              { key: 'logs', label: t('操作记录') },
            ]}
            value={tab}
            onChange={setTab}
          />
          {tab === 'detail' && <TaskFacts task={task} />}
          {/* Stays behind the other tabs, with what was written in it. */}
          <View style={[styles.tab, tab !== 'communications' && styles.hidden]}>
            <Thread
              items={task.communications}
              path={`${taskPath(task.id)}/communications`}
              open={!isTerminal(task.status)}
              placeholder={t('输入沟通内容')}
            />
          </View>
          {tab === 'logs' && (
            <View style={styles.tab}>
              <Logs task={task} />
            </View>
          )}
        </Card>
      </ScrollView>
    </KeyboardAvoidingView>
  );
}

const Logs = ({ task }: { task: TaskDetailDto }) => (
  <Timeline
    items={task.operationLogs.map(({ id, summary, reason, createdAt }) => ({
      key: id,
      text: opLogText(summary),
      meta: [formatTime(createdAt), reason].filter(Boolean).join(' · '),
    }))}
    empty={t('暂无操作记录')}
  />
);

const styles = StyleSheet.create({
  fill: { flex: 1 },
  page: { gap: space.l, padding: space.gutter },
  tab: { padding: space.xl },
  hidden: { display: 'none' },
});
