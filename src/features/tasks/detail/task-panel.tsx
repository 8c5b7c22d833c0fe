import { useObjectRefresh } from '@/features/work/detail/object-refresh.data';
import { PanelState } from '@/features/work/detail/panel-state';
import { t } from '@/i18n/locale';
import { Loading } from '@/ui';
import { Block } from '@/ui/form';
import { statusPills } from '../task-status-pills';
import { taskKeys, taskPath, useTask } from '../tasks.data';
import { TaskActions } from './task-actions';
import { TaskFacts } from './task-facts';
import { TaskName } from './task-head';
import { TaskTabs } from './task-tabs';

export function TaskPanel({ id }: { id: string }) {
  useObjectRefresh('task', id, taskKeys.detail(id));
  const query = useTask(id);
  return (
    <PanelState
      path={taskPath(id)}
      query={query}
      missing={t('该任务不存在或你无权查看')}
      failed={t('任务详情加载失败')}
    >
      {(task) => (
        <>
          <TaskName task={task} pills={statusPills(task)} />
          <TaskActions task={task} />
          {query.isStandIn ? (
            !query.error && <Loading />
          ) : (
            <TaskTabs spread task={task} Frame={Block}>
              <TaskFacts inSheet task={task} />
            </TaskTabs>
          )}
        </>
      )}
    </PanelState>
  );
}
