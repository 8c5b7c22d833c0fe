import { type ComponentType, type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { TaskDetailDto } from '@/contracts/tasks';
import { t } from '@/i18n/locale';
import { TabsBar } from '@/ui/form';
import { isTerminal } from '../task-rules';
import { taskPath } from '../tasks.data';
import { Thread } from '../thread';
import { TaskLog } from './task-log';

type Tab = 'detail' | 'communications' | 'logs';

type TaskTabsProps = {
  task: TaskDetailDto;
  /** Shares the whole width among the tabs. */
  spread?: boolean;
  /** Goes around what people said, and around what was done. */
  Frame: ComponentType<{ children: ReactNode }>;
  /** What is known of the task. */
  children: ReactNode;
};

/** What is known of a task, what people said about it, and what was done, one at a time. */
export function TaskTabs({ task, spread, Frame, children }: TaskTabsProps) {
  const [tab, setTab] = useState<Tab>('detail');
  return (
    <>
      <TabsBar<Tab>
        spread={spread}
        options={[
          { value: 'detail', label: t('详情') },
          { value: 'communications', label: t('沟通记录') },
          { value: 'logs', label: t('操作记录') },
        ]}
        value={tab}
        onChange={setTab}
      />
      {tab === 'detail' && children}
      {/* Stays behind the other tabs, with what was written in it. */}
      <View style={tab !== 'communications' && styles.hidden}>
        <Frame>
          <Thread
            items={task.communications}
            record={taskPath(task.id)}
            open={!isTerminal(task.status)}
            placeholder={t('输入沟通内容')}
          />
        </Frame>
      </View>
      {tab === 'logs' && (
        <Frame>
          <TaskLog task={task} />
        </Frame>
      )}
    </>
  );
}

const styles = StyleSheet.create({ hidden: { display: 'none' } });
