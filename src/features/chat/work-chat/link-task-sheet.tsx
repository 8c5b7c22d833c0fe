import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { SheetError } from '@/core/form/sheet-error';
import { useSheetTask } from '@/core/form/sheet-task';
import { LoadState } from '@/core/query/load-state';
import { t } from '@/i18n/locale';
import { Button, Empty, PanelSheet, space, Text } from '@/ui';
import { CheckList } from '@/ui/form';
import { useLinkableTasks, useLinkTask } from './link-task.data';

export type LinkTaskSheetProps = {
  visible: boolean;
  conversationId: string;
  linkedTaskId: string | null;
  onClose: () => void;
};

/** Chooses the task that the digital employee of a work conversation may read. */
export function LinkTaskSheet(props: LinkTaskSheetProps) {
  const { visible, onClose } = props;
  return (
    <PanelSheet visible={visible} onClose={onClose} title={t('关联任务')} maxHeight="85%">
      <TaskChoice {...props} />
    </PanelSheet>
  );
}

function TaskChoice({ visible, conversationId, linkedTaskId, onClose }: LinkTaskSheetProps) {
  const [chosenId, setChosenId] = useState(linkedTaskId);
  const link = useLinkTask(conversationId);
  const { busy, error, run } = useSheetTask({ onClose });
  return (
    <>
      <Text variant="value" tone="secondary" style={styles.note}>
        {t(
          '关联后，AI 数字员工可以在需要时读取该任务的说明、完成标准与素材清单。它不会修改任务——任何改动仍需你在卡片上确认。',
        )}
      </Text>
      <Tasks visible={visible} chosenId={chosenId} onChoose={setChosenId} />
      <SheetError error={error} />
      <View style={styles.actions}>
        {linkedTaskId && (
          <Button
            variant="danger"
            label={t('取消关联')}
            disabled={busy}
            onPress={() => void run(() => link(null), t('已取消关联'))}
            style={styles.action}
          />
        )}
        <Button
          label={t('确认')}
          loading={busy}
          disabled={!chosenId || chosenId === linkedTaskId}
          onPress={() => void run(() => link(chosenId), t('已关联任务'))}
          style={styles.action}
        />
      </View>
    </>
  );
}

type TasksProps = { visible: boolean; chosenId: string | null; onChoose: (id: string) => void };

function Tasks({ visible, chosenId, onChoose }: TasksProps) {
  const query = useLinkableTasks(visible);
  const tasks = query.data;
  if (!tasks?.length)
    return <View style={styles.state}>{tasks ? <Empty title={t('暂无任务')} /> : <LoadState query={query} />}</View>;
  return (
    <ScrollView style={styles.tasks} contentContainerStyle={styles.list}>
      <CheckList
        role="radio"
        options={tasks.map(({ id, title }) => ({ value: id, label: title }))}
        chosen={chosenId ? [chosenId] : []}
        onPress={onChoose}
      />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  note: { paddingHorizontal: space.gutter, paddingBottom: space.l },
  state: { height: 160 },
  tasks: { flexShrink: 1 },
  list: { paddingHorizontal: space.gutter },
  actions: { flexDirection: 'row', gap: space.l, paddingHorizontal: space.gutter, paddingTop: space.l },
  action: { flex: 1 },
});
