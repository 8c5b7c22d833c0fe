import { type RefObject, useEffect, useRef, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { LoadState } from '@/core/query/load-state';
import { useSession } from '@/core/session/session';
import { t } from '@/i18n/locale';
import { Button, confirmLeave, PanelSheet, SearchField, space, Text, useFromTop } from '@/ui';
import { MemberRow } from './member-row';
import { pickableMembers, useDirectoryMembers, useFoundMembers } from './members.data';

const NOBODY: readonly string[] = [];

type Choice = {
  /** Colleagues who are not on offer, besides oneself. */
  hiddenIds: ReadonlySet<string>;
  /** Those chosen when the sheet opens. */
  initial?: readonly string[];
  /** How many can be chosen. */
  most?: number;
  /** The choice is being saved. */
  busy?: boolean;
  onClose: () => void;
  onDone: (ids: string[]) => void;
};

/** Chooses several colleagues. The owner closes it; what was chosen is forgotten then, so that it asks first. */
export function MemberPickSheet({ visible, ...choice }: Choice & { visible: boolean }) {
  const isChanged = useRef(false);
  const leave = async () => {
    if (choice.busy || !isChanged.current || (await confirmLeave({ isNew: true }))) choice.onClose();
  };
  return (
    <PanelSheet visible={visible} onClose={leave} title={t('添加成员')} maxHeight="88%" isTall keyboard="padding">
      <Candidates {...choice} onClose={leave} isChanged={isChanged} />
    </PanelSheet>
  );
}

type CandidatesProps = Choice & { isChanged: RefObject<boolean> };

function Candidates({
  hiddenIds,
  initial = NOBODY,
  most = Infinity,
  busy = false,
  onClose,
  onDone,
  isChanged,
}: CandidatesProps) {
  const { data: session } = useSession();
  const directory = useDirectoryMembers();
  const [search, setSearch] = useState('');
  const list = useFromTop(search);
  const [chosen, setChosen] = useState<ReadonlySet<string>>(() => new Set(initial));
  const candidates = pickableMembers(directory.data, session?.employeeId).filter(({ id }) => !hiddenIds.has(id));
  const found = useFoundMembers(candidates, search);
  useEffect(() => {
    isChanged.current = chosen.size !== initial.length || initial.some((id) => !chosen.has(id));
  }, [chosen, initial, isChanged]);
  const toggle = (id: string) => {
    const next = new Set(chosen);
    if (!next.delete(id)) next.add(id);
    setChosen(next);
  };
  return (
    <>
      <View style={styles.search}>
        <SearchField muted value={search} onChangeText={setSearch} placeholder={t('搜索成员姓名或职位')} />
      </View>
      {directory.data ? (
        <FlatList
          ref={list}
          data={found}
          keyExtractor={({ id }) => id}
          extraData={chosen}
          renderItem={({ item }) => (
            <MemberRow member={item} checked={chosen.has(item.id)} onPress={({ id }) => toggle(id)} />
          )}
          ListEmptyComponent={
            <Text tone="tertiary" style={styles.nobody}>
              {search.trim() ? t('无匹配结果') : t('没有可添加的成员')}
            </Text>
          }
          keyboardShouldPersistTaps="handled"
          keyboardDismissMode="on-drag"
          style={styles.list}
        />
      ) : (
        <View style={styles.state}>
          <LoadState query={directory} />
        </View>
      )}
      {chosen.size > most && (
        <Text aria-live="polite" variant="label" tone="danger" style={styles.tooMany}>
          {t('最多选择 {n} 人', { n: most })}
        </Text>
      )}
      <View style={styles.footer}>
        <Button variant="secondary" label={t('取消')} onPress={onClose} style={styles.button} />
        <Button
          label={chosen.size ? t('确定（{n}）', { n: chosen.size }) : t('确定')}
          disabled={chosen.size > most}
          loading={busy}
          onPress={() => onDone(candidates.map(({ id }) => id).filter((id) => chosen.has(id)))}
          style={styles.button}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  search: { paddingHorizontal: space.gutter, paddingBottom: space.m },
  list: { flexShrink: 1 },
  state: { flex: 1 },
  nobody: { padding: space.xxl, textAlign: 'center' },
  tooMany: { paddingHorizontal: space.gutter, paddingTop: space.l },
  footer: { flexDirection: 'row', gap: space.l, paddingHorizontal: space.gutter, paddingTop: space.l },
  button: { flex: 1 },
});
