import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { SheetError } from '@/core/form/sheet-error';
import { useSheetTask } from '@/core/form/sheet-task';
import { useHitsAloud } from '@/core/query/hits-aloud';
import { LoadState, shownList } from '@/core/query/load-state';
import { isTerminal } from '@/features/tasks/task-rules';
import { t } from '@/i18n/locale';
import { keepsWriting } from '@/platform/text-field';
import { Button, Empty, NoMatch, PanelSheet, SearchField, space, Text, useFromTop } from '@/ui';
import { CheckRow } from '@/ui/form';
import { useLinkableTasks, useLinkTask } from './link-task.data';

/** Around the one in view: every tap asks for all that are drawn. */
const SCREENS_DRAWN = 5;

export type LinkTaskSheetProps = {
  visible: boolean;
  conversationId: string;
  linkedTaskId: string | null;
  onClose: () => void;
};

/** Chooses the task that the digital employee of a work conversation may read. The choice stays until its person closes it. */
export function LinkTaskSheet(props: LinkTaskSheetProps) {
  const { visible, onClose } = props;
  const [chosenId, setChosenId] = useState<string | null>(null);
  const leave = () => {
    setChosenId(null);
    onClose();
  };
  const sheet = { visible, onClose, onLeave: leave, title: t('关联任务') };
  return (
    <PanelSheet {...sheet} maxHeight="85%" isTall keyboard="padding">
      <TaskChoice {...props} chosenId={chosenId ?? props.linkedTaskId} onChoose={setChosenId} />
    </PanelSheet>
  );
}

type TaskChoiceProps = LinkTaskSheetProps & { chosenId: string | null; onChoose: (id: string | null) => void };

function TaskChoice({ visible, conversationId, linkedTaskId, onClose, chosenId, onChoose }: TaskChoiceProps) {
  const linkTask = useLinkTask(conversationId);
  const link = async (id: string | null) => {
    await linkTask(id);
    onChoose(null);
    return { done: id ? t('已关联任务') : t('已取消关联') };
  };
  const { busy, error, run } = useSheetTask({ onClose });
  return (
    <>
      <Text variant="value" tone="secondary" style={styles.note}>
        {t(
          '关联后，AI 数字员工可以在需要时读取该任务的说明、完成标准与素材清单。它不会修改任务——任何改动仍需你在卡片上确认。',
        )}
      </Text>
      <Tasks visible={visible} linkedId={linkedTaskId} chosenId={chosenId} onChoose={onChoose} />
      <SheetError error={error} />
      <View style={styles.actions}>
        {linkedTaskId && (
          <Button
            variant="danger"
            label={t('取消关联')}
            disabled={busy}
            onPress={() => void run(() => link(null))}
            style={styles.action}
          />
        )}
        <Button
          label={t('确认')}
          loading={busy}
          disabled={!chosenId || chosenId === linkedTaskId}
          onPress={() => void run(() => link(chosenId))}
          style={styles.action}
        />
      </View>
    </>
  );
}

type TasksProps = {
  visible: boolean;
  linkedId: string | null;
  chosenId: string | null;
  onChoose: (id: string) => void;
};

/** All that are still to be done, and the one that is linked. */
function Tasks({ visible, linkedId, chosenId, onChoose }: TasksProps) {
  const [search, setSearch] = useState('');
  const list = useFromTop(search);
  const query = useLinkableTasks(visible);
  const tasks = shownList(query)?.filter(({ id, status }) => id === linkedId || !isTerminal(status));
  const wanted = search.trim().toLowerCase();
  const found = tasks?.filter(({ title }) => title.toLowerCase().includes(wanted));
  useHitsAloud(search, found?.length ?? null);
  if (!tasks?.length)
    return <View style={styles.tasks}>{tasks ? <Empty title={t('暂无任务')} /> : <LoadState query={query} />}</View>;
  return (
    <>
      <View style={styles.search}>
        <SearchField muted value={search} onChangeText={setSearch} placeholder={t('搜索任务')} />
      </View>
      <FlatList
        ref={list}
        data={found}
        keyExtractor={({ id }) => id}
        extraData={chosenId}
        renderItem={({ item: { id, title } }) => (
          <CheckRow role="radio" label={title} checked={id === chosenId} onPress={() => onChoose(id)} />
        )}
        ListEmptyComponent={<NoMatch />}
        {...keepsWriting}
        windowSize={SCREENS_DRAWN}
        style={styles.tasks}
        contentContainerStyle={styles.rows}
      />
    </>
  );
}

const styles = StyleSheet.create({
  note: { paddingHorizontal: space.gutter, paddingBottom: space.l },
  search: { paddingHorizontal: space.gutter, paddingBottom: space.m },
  tasks: { flex: 1 },
  // Each is as wide as it can be pressed.
  rows: { paddingHorizontal: space.gutter - space.l },
  actions: { flexDirection: 'row', gap: space.l, paddingHorizontal: space.gutter, paddingTop: space.l },
  action: { flex: 1 },
});
