import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import type { DirectoryMember } from '@/contracts/people';
import { useHitsAloud } from '@/core/query/hits-aloud';
import { LoadState, type LoadStateProps } from '@/core/query/load-state';
import { useFoundMembers } from '@/features/people/members.data';
import { t } from '@/i18n/locale';
import { keepsWriting } from '@/platform/text-field';
import { PanelSheet, SearchField, space, Text, useFromTop } from '@/ui';
import { MemberLine } from './member-picker';

export type PersonPickerSheetProps = {
  visible: boolean;
  onClose: () => void;
  title: string;
  /** Left out as long as they aren't known, which `query` tells more about. */
  people: readonly DirectoryMember[] | undefined;
  query: LoadStateProps['query'];
  /** Stands above the others whatever is searched, and also as long as they aren't known. */
  first?: DirectoryMember;
  /** What the search is for, if not for members. */
  searchLabel?: string;
  selectedId: string | null | undefined;
  /** Hears of every press, also on who is chosen already. */
  onSelect: (person: DirectoryMember) => void;
};

/** Chooses one person. */
export function PersonPickerSheet(props: PersonPickerSheetProps) {
  const { visible, onClose, title, people, query, first, searchLabel = t('搜索成员'), selectedId, onSelect } = props;
  const [search, setSearch] = useState('');
  const found = useFoundMembers([...(people ?? [])], search);
  const list = useFromTop(search);
  useHitsAloud(search, people ? found.length : null);
  const lineOf = (person: DirectoryMember) => (
    <MemberLine
      single
      member={person}
      selected={person.id === selectedId}
      onPress={() => {
        onSelect(person);
        onClose();
      }}
    />
  );
  return (
    <PanelSheet visible={visible} onClose={onClose} title={title} maxHeight="85%" isTall keyboard="padding">
      <View style={styles.search}>
        <SearchField muted value={search} onChangeText={setSearch} placeholder={searchLabel} />
      </View>
      {first && lineOf(first)}
      {people ? (
        <FlatList
          ref={list}
          data={found}
          keyExtractor={({ id }) => id}
          extraData={selectedId}
          renderItem={({ item }) => lineOf(item)}
          ListEmptyComponent={
            <Text tone="tertiary" style={styles.nobody}>
              {t('无匹配结果')}
            </Text>
          }
          {...keepsWriting}
        />
      ) : (
        <View style={styles.state}>
          <LoadState query={query} />
        </View>
      )}
    </PanelSheet>
  );
}

const styles = StyleSheet.create({
  search: { paddingHorizontal: space.gutter, paddingBottom: space.m },
  state: { flex: 1 },
  nobody: { padding: space.xxl, textAlign: 'center' },
});
