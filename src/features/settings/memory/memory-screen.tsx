import Ionicons from '@expo/vector-icons/Ionicons';
import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { MEMORY_SECTIONS, type MemorySection, type PersonalMemory } from '@/contracts/memory';
import { LoadState } from '@/core/query/load-state';
import { useOnePress } from '@/core/write/use-one-press';
import { fullTime } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';
import { Button, color, confirmAsync, Input, space, Text } from '@/ui';
import { SwitchRow } from '@/ui/form';
import { Group } from '../widgets/group';
import { SettingsPage } from '../widgets/settings-page';
import { saveMemoryPrefs, useMemory, useMemoryWrites } from './memory.data';
import { useAddedMemory, useMemoryDrafts } from './memory-drafts.data';
import { itemLength, MemoryRow } from './memory-row';
import { SectionChips } from './section-chips';

export function MemoryScreen() {
  const { query, memory } = useMemory();
  return memory ? <Memory memory={memory} /> : <LoadState query={query} />;
}

function Memory({ memory }: { memory: PersonalMemory }) {
  const { items, caps } = memory;
  const { shown, editedOf, edit, close } = useMemoryDrafts(items);
  return (
    <SettingsPage>
      <Text variant="label" tone="tertiary" style={styles.margin}>
        {t(
          '助理会记住对以后有用的偏好和工作背景，让回复更贴合你。记忆只属于你：仅你本人和你的助理可见，管理员和同事都看不到，你可以随时查看、修改或删除。',
        )}
      </Text>
      <Switches memory={memory} />
      <AddCard maxLength={caps.content} />
      {shown.length === 0 ? (
        <NothingYet />
      ) : (
        MEMORY_SECTIONS.map(({ key, label, hint }) => {
          const own = shown.filter(({ section }) => section === key);
          return (
            <Group key={key} title={`${t(label)} · ${own.length}`} description={t(hint)}>
              {own.map((item) => (
                <MemoryRow
                  key={item.id}
                  item={item}
                  edited={editedOf(item)}
                  maxLength={caps.content}
                  onEdit={(draft) => edit(item, draft)}
                  onClose={close}
                />
              ))}
              {own.length === 0 && <None />}
            </Group>
          );
        })
      )}
      <ClearButton count={items.length} />
    </SettingsPage>
  );
}

function Switches({ memory }: { memory: PersonalMemory }) {
  const client = useQueryClient();
  const { prefs, extractedAt } = memory;
  return (
    <Group
      footer={
        extractedAt
          ? t('助理上次整理记忆：{time}', { time: fullTime(new Date(extractedAt)) })
          : t('助理还没有从对话中整理过记忆。')
      }
    >
      <SwitchRow
        place="settings"
        label={t('从对话中记忆')}
        description={t('允许助理从你们的对话里提取值得记住的偏好和背景。关闭后不再新增，已有的记忆保留。')}
        value={prefs.remember}
        onChange={(remember) => void saveMemoryPrefs(client, { remember })}
      />
      <SwitchRow
        place="settings"
        label={t('在回复中参考记忆')}
        description={t('让助理在回复时参考下面的记忆。关闭后助理不会读取它们。')}
        value={prefs.use}
        onChange={(use) => void saveMemoryPrefs(client, { use })}
      />
    </Group>
  );
}

function AddCard({ maxLength }: { maxLength: number }) {
  const [section, setSection] = useState<MemorySection>('preference');
  const [content, setContent] = useAddedMemory();
  const { add } = useMemoryWrites();
  const { busy, press } = useOnePress();
  const { length, fits } = itemLength(content, maxLength);
  const submit = async () => {
    // Whoever writes on meanwhile keeps what they wrote.
    if (await add({ section, content })) setContent((now) => (now === content ? '' : now));
  };
  return (
    <Group>
      <View style={styles.add}>
        <SectionChips value={section} onChange={setSection} />
        <Input
          multiline
          name={t('添加')}
          placeholder={t('添加一条记忆，例如「以后都用中文回复」')}
          value={content}
          onChangeText={setContent}
          style={styles.field}
          {...length}
        />
        <Button
          label={t('添加')}
          icon={<Ionicons name="add" size={18} color={color.textInverse} />}
          disabled={!fits}
          loading={busy}
          onPress={() => void press(submit)}
        />
      </View>
    </Group>
  );
}

const NothingYet = () => (
  <View style={styles.nothing}>
    <Text variant="listTitle" tone="secondary" style={styles.centred}>
      {t('助理还没有记住任何内容')}
    </Text>
    <Text variant="value" tone="tertiary" style={styles.centred}>
      {t('你在对话里提到的偏好和工作背景会自动出现在这里，也可以在上面手动添加。')}
    </Text>
  </View>
);

const None = () => (
  <Text variant="value" tone="tertiary" style={styles.none}>
    {t('暂无')}
  </Text>
);

function ClearButton({ count }: { count: number }) {
  const { clear } = useMemoryWrites();
  const { busy, press } = useOnePress();
  const ask = async () => {
    const isSure = await confirmAsync({
      title: t('清空全部记忆'),
      message: t('将删除助理记住的全部 {count} 条内容，包括你手动添加的。删除后无法恢复。', { count }),
      confirm: t('清空'),
      destructive: true,
    });
    if (isSure) await press(clear);
  };
  return (
    <Button
      variant="danger"
      label={t('清空全部')}
      disabled={count === 0}
      loading={busy}
      onPress={() => void ask()}
      style={styles.margin}
    />
  );
}

const styles = StyleSheet.create({
  margin: { marginHorizontal: space.gutter },
  add: { gap: space.l, padding: space.gutter },
  field: { minHeight: 72 },
  nothing: { gap: space.m, padding: space.xxl },
  centred: { textAlign: 'center' },
  none: { paddingHorizontal: space.gutter, paddingVertical: space.l },
});
