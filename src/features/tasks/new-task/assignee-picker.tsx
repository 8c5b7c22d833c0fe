import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import type { DirectoryMember } from '@/contracts/people';
import { LoadState } from '@/core/query/load-state';
import { pickableMembers, useDirectoryMembers } from '@/features/people/members.data';
import { orderMembers } from '@/features/work/form/member-order';
import { MemberLine } from '@/features/work/form/member-picker';
import { t } from '@/i18n/locale';
import { PanelSheet, SearchField, space, Text } from '@/ui';

/** The sheet is as high as the rows that are drawn. */
const ROWS_IN_VIEW = 16;

export type AssigneePickerProps = {
  visible: boolean;
  onClose: () => void;
  me: string | undefined;
  /** Null stands for oneself. */
  selected: DirectoryMember | null;
  onSelect: (member: DirectoryMember | null) => void;
};

/** Who is to do a task: oneself, or a colleague. */
export function AssigneePicker({ visible, onClose, me, selected, onSelect }: AssigneePickerProps) {
  const [search, setSearch] = useState('');
  const directory = useDirectoryMembers(visible);
  const colleagues = orderMembers(pickableMembers(directory.data, me), search);
  const myself: DirectoryMember = { id: me ?? '', name: t('我自己'), status: 'active' };
  return (
    <PanelSheet visible={visible} onClose={onClose} title={t('负责人')} maxHeight="85%" keyboard="padding">
      <View style={styles.search}>
        <SearchField muted value={search} onChangeText={setSearch} placeholder={t('搜索同事')} />
      </View>
      <FlatList
        data={[myself, ...colleagues]}
        keyExtractor={({ id }) => id}
        extraData={selected}
        renderItem={({ item }) => (
          <MemberLine
            single
            member={item}
            selected={item.id === (selected ?? myself).id}
            onPress={() => onSelect(item.id === myself.id ? null : item)}
          />
        )}
        ListFooterComponent={
          !directory.data ? (
            <View style={styles.state}>
              <LoadState query={directory} />
            </View>
          ) : search.trim() && !colleagues.length ? (
            <Text tone="tertiary" style={styles.nobody}>
              {t('无匹配结果')}
            </Text>
          ) : null
        }
        initialNumToRender={ROWS_IN_VIEW}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
      />
    </PanelSheet>
  );
}

const styles = StyleSheet.create({
  search: { paddingHorizontal: space.gutter, paddingBottom: space.m },
  state: { minHeight: 160 },
  nobody: { padding: space.xxl, textAlign: 'center' },
});
