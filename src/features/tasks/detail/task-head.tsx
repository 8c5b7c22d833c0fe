import { StyleSheet, View } from 'react-native';
import type { TaskDetailDto } from '@/contracts/tasks';
import { shortTime } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';
import { color, radius, space, Text } from '@/ui';
import { Card, DetailHead, type DetailHeadProps } from '@/ui/form';
import { TaskProgress } from '../task-progress';
import { TaskStatusPills } from '../task-status-pills';
import { TaskActions } from './task-actions';

/** Keys for `t`. */
const RELATIONS = { assigned_to_me: '我负责的', created_by_me: '我发起的', none: null };

type TaskNameProps = { task: TaskDetailDto } & Pick<DetailHeadProps, 'pills'>;

export function TaskName({ task: { relation, title }, pills }: TaskNameProps) {
  const eyebrow = RELATIONS[relation];
  return <DetailHead eyebrow={eyebrow && t(eyebrow)} title={title} pills={pills} />;
}

/** What a task is, how far it is, and what can be done about it. */
export function TaskHead({ task }: { task: TaskDetailDto }) {
  return (
    <Card style={styles.card}>
      <TaskName task={task} />
      <View style={styles.state}>
        <TaskStatusPills task={task} />
        <View>
          <Text variant="label" tone="tertiary">
            {t('计划结束')}
          </Text>
          <Text variant="listTitle" tone={task.overdue ? 'danger' : 'primary'} style={styles.digits}>
            {shortTime(task.plannedEndAt)}
          </Text>
        </View>
        <View>
          <Text variant="label" tone="tertiary">
            {t('进度')}
          </Text>
          <TaskProgress task={task} />
        </View>
      </View>
      <TaskActions task={task} />
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: space.l },
  state: { gap: space.l, padding: space.l, borderRadius: radius.control, backgroundColor: color.bgMuted },
  digits: { fontVariant: ['tabular-nums'] },
});
