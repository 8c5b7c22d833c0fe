import { FlatList, StyleSheet, View } from 'react-native';
import type { GroupDetail } from '@/contracts/groups';
import type { DirectoryMember } from '@/contracts/people';
import { LoadState } from '@/core/query/load-state';
import { MemberRow } from '@/features/people/member-row';
import { pickableMembers, useDirectoryMembers } from '@/features/people/members.data';
import { t } from '@/i18n/locale';
import { Empty } from '@/ui';
import { PanelSheet } from '@/ui/sheet';

/** The sheet is as high as the rows that are drawn. */
const ROWS_IN_VIEW = 16;

type AddMemberSheetProps = {
  visible: boolean;
  group: GroupDetail;
  ownId: string | undefined;
  onClose: () => void;
  onAdd: (employeeId: string) => void;
};

/** The colleagues who are not in the group yet. */
export function AddMemberSheet({ visible, group, ownId, onClose, onAdd }: AddMemberSheetProps) {
  const directory = useDirectoryMembers(visible);
  const present = new Set(group.members.map(({ employeeId }) => employeeId));
  const candidates = pickableMembers(directory.data, ownId).filter(({ id }) => !present.has(id));
  const add = ({ id }: DirectoryMember) => {
    onClose();
    onAdd(id);
  };
  return (
    <PanelSheet visible={visible} onClose={onClose} title={t('添加成员')} maxHeight="80%">
      {candidates.length ? (
        <FlatList
          data={candidates}
          keyExtractor={({ id }) => id}
          renderItem={({ item }) => <MemberRow member={item} onPress={add} />}
          initialNumToRender={ROWS_IN_VIEW}
        />
      ) : (
        <View style={styles.state}>
          {directory.data ? <Empty title={t('没有可添加的成员')} /> : <LoadState query={directory} />}
        </View>
      )}
    </PanelSheet>
  );
}

const styles = StyleSheet.create({ state: { minHeight: 160 } });
