import { useObjectRefresh } from '@/features/work/detail/object-refresh.data';
import { PanelState } from '@/features/work/detail/panel-state';
import { t } from '@/i18n/locale';
import { Block } from '@/ui/form';
import { statusPills } from '../task-status-pills';
import { taskKeys, useTask } from '../tasks.data';
import { TaskActions } from './task-actions';
import { TaskFacts } from './task-facts';
import { TaskName } from './task-head';
import { TaskTabs } from './task-tabs';

export function TaskPanel({ id }: { id: string }) {
  useObjectRefresh('task', id, taskKeys.detail(id));
  return (
    <PanelState query={useTask(id)} missing={t('该任务不存在或你无权查看')} failed={t('任务详情加载失败')}>
      {(task) => (
        <>
          <TaskName task={task} pills={statusPills(task)} />
          <TaskActions task={task} />
          <TaskTabs spread task={task} Frame={Block}>
            <TaskFacts inSheet task={task} />
          </TaskTabs>
        </>
      )}
    </PanelState>
  );
}
