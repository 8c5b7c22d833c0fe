import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { MemoryItem, MemoryItemInput } from '@/contracts/memory';
import { useOnePress } from '@/core/write/use-one-press';
import { monthDay } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';
import { Button, color, confirmAsync, confirmLeave, IconButton, Input, lengthState, radius, space, Text } from '@/ui';
import { useMemoryWrites } from './memory.data';
import { type Edited, isChanged } from './memory-drafts.data';
import { SectionChips } from './section-chips';

/** The site takes no shorter item. */
const MIN_LENGTH = 2;

/** How long a text is for its field, and whether the site takes it. */
export function itemLength(text: string, max: number) {
  const length = lengthState(text, max);
  return { length, fits: text.trim().length >= MIN_LENGTH && !length.error };
}

type MemoryRowProps = {
  item: MemoryItem;
  /** What somebody makes of it, if they are at it. */
  edited: Edited | undefined;
  maxLength: number;
  onEdit: (draft: MemoryItemInput) => void;
  onClose: (done: Edited) => void;
};

/** Something that the assistant remembers, to read or to put right. */
export function MemoryRow({ item, edited, ...row }: MemoryRowProps) {
  return edited ? (
    <Editor item={item} edited={edited} {...row} />
  ) : (
    <Reading item={item} onEdit={() => row.onEdit(item)} />
  );
}

function Reading({ item, onEdit }: { item: MemoryItem; onEdit: () => void }) {
  const { id, content, source, updatedAt, expiresAt, evidence } = item;
  const { remove } = useMemoryWrites();
  const { busy, press } = useOnePress();
  const ask = async () => {
    const question = { title: t('删除这条记忆？'), message: content, confirm: t('确认删除'), destructive: true };
    if (await confirmAsync(question)) await press(() => remove(id));
  };
  return (
    <View style={styles.row}>
      <View style={styles.texts}>
        <Text selectable>{content}</Text>
        <View style={styles.meta}>
          <SourceTag source={source} />
          <Meta>{monthDay(new Date(updatedAt))}</Meta>
          {expiresAt ? <Meta>{t('{date} 后淡出', { date: monthDay(new Date(expiresAt)) })}</Meta> : null}
        </View>
        {evidence ? <Meta>{t('来自你的话：「{quote}」', { quote: evidence })}</Meta> : null}
      </View>
      <View style={styles.buttons}>
        <IconButton
          label={t('编辑')}
          icon={<Ionicons name="pencil-outline" size={18} color={color.textSecondary} />}
          onPress={onEdit}
        />
        <View style={busy && styles.busy}>
          <IconButton
            label={t('删除')}
            icon={<Ionicons name="trash-outline" size={18} color={color.textSecondary} />}
            disabled={busy}
            onPress={() => void ask()}
          />
        </View>
      </View>
    </View>
  );
}

const Meta = ({ children }: { children: ReactNode }) => (
  <Text variant="label" tone="tertiary">
    {children}
  </Text>
);

function SourceTag({ source }: Pick<MemoryItem, 'source'>) {
  const isOwn = source === 'user';
  return (
    <View style={[styles.tag, isOwn && styles.ownTag]}>
      <Text variant="label" tone={isOwn ? 'accent' : 'tertiary'}>
        {isOwn ? t('你添加的') : t('助理记住的')}
      </Text>
    </View>
  );
}

function Editor({ item, edited, maxLength, onEdit, onClose }: MemoryRowProps & { edited: Edited }) {
  const { draft } = edited;
  const { update } = useMemoryWrites();
  const { busy, press } = useOnePress();
  const { length, fits } = itemLength(draft.content, maxLength);
  const leave = async () => {
    if (!isChanged(edited) || (await confirmLeave())) onClose(edited);
  };
  const save = async () => {
    if (!isChanged(edited) || (await update(edited))) onClose(edited);
  };
  return (
    <View style={styles.editor}>
      <Input
        multiline
        autoFocus
        name={t('编辑')}
        value={draft.content}
        onChangeText={(content) => onEdit({ ...draft, content })}
        style={styles.field}
        newer={[edited.item.content, draft.content].includes(item.content) ? undefined : item.content}
        {...length}
      />
      <SectionChips value={draft.section} onChange={(section) => onEdit({ ...draft, section })} />
      <View style={styles.actions}>
        <Button compact variant="secondary" label={t('取消')} onPress={() => void leave()} />
        <Button compact label={t('保存')} disabled={!fits} loading={busy} onPress={() => void press(save)} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', paddingLeft: space.gutter, paddingRight: space.xs, paddingVertical: space.l },
  texts: { flex: 1, gap: space.s },
  meta: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.m },
  tag: { paddingHorizontal: space.s, borderRadius: radius.tag, backgroundColor: color.bgMuted },
  ownTag: {
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: color.accentBorder,
    backgroundColor: color.accentSurfaceMuted,
  },
  // Their icons stand on the text's first line, too far apart for a finger to mean one and touch the other.
  buttons: { flexDirection: 'row', gap: space.l, marginTop: -space.l },
  busy: { opacity: 0.45 },
  editor: { gap: space.l, padding: space.gutter },
  field: { minHeight: 72 },
  actions: { flexDirection: 'row', justifyContent: 'flex-end', gap: space.m },
});
