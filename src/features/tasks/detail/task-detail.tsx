import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { TaskDetailDto } from '@/contracts/tasks';
import { useWorkRealtime } from '@/features/work/refresh.data';
import { t } from '@/i18n/locale';
import { space } from '@/ui';
import { Card, TabsBar } from '@/ui/form';
import { DetailPage } from '../detail-page';
import { isTerminal } from '../task-rules';
import { taskPath, useTask } from '../tasks.data';
import { Thread } from '../thread';
import { TaskFacts } from './task-facts';
import { TaskHead } from './task-head';
import { TaskLog } from './task-log';

export function TaskDetail({ id }: { id: string }) {
  useWorkRealtime();
  return (
    <DetailPage query={useTask(id)} missing={t('该任务不存在或你无权查看')} failed={t('任务详情加载失败')}>
      {(task) => (
        <>
          <TaskHead task={task} />
          <TaskTabs task={task} />
        </>
      )}
    </DetailPage>
  );
}

type Tab = 'detail' | 'communications' | 'logs';

function TaskTabs({ task }: { task: TaskDetailDto }) {
  const [tab, setTab] = useState<Tab>('detail');
  return (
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
          <TaskLog task={task} />
        </View>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  tab: { padding: space.xl },
  hidden: { display: 'none' },
});
