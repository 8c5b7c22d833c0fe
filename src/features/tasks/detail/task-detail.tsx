import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useWorkRealtime } from '@/features/work/refresh.data';
import { t } from '@/i18n/locale';
import { Loading, space } from '@/ui';
import { Card } from '@/ui/form';
import { DetailPage } from '../detail-page';
import { taskPath, useTask } from '../tasks.data';
import { TaskFacts } from './task-facts';
import { TaskHead } from './task-head';
import { TaskTabs } from './task-tabs';

export function TaskDetail({ id }: { id: string }) {
  useWorkRealtime();
  const query = useTask(id);
  return (
    <DetailPage
      path={taskPath(id)}
      query={query}
      missing={t('该任务不存在或你无权查看')}
      failed={t('任务详情加载失败')}
    >
      {(task) => (
        <>
          <TaskHead task={task} />
          {query.isStandIn ? (
            !query.error && <Loading />
          ) : (
            <Card padded={false}>
              <TaskTabs task={task} Frame={Padded}>
                <TaskFacts task={task} />
              </TaskTabs>
            </Card>
          )}
        </>
      )}
    </DetailPage>
  );
}

const Padded = ({ children }: { children: ReactNode }) => <View style={styles.padded}>{children}</View>;

const styles = StyleSheet.create({ padded: { padding: space.xl } });
