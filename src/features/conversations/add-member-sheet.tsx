import { StyleSheet, View } from 'react-native';
import type { GroupDetail } from '@/contracts/groups';
import { t } from '@/i18n/locale';
import { Empty, Sheet } from '@/ui';
import { LoadState } from './load-state';
import { MemberRow } from './member-row';
import { pickableMembers, useDirectoryMembers } from './members.data';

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
  return (
    <Sheet visible={visible} onClose={onClose} title={t('添加成员')}>
      {candidates.map((member) => (
        <MemberRow
          key={member.id}
          member={member}
          onPress={({ id }) => {
            onClose();
            onAdd(id);
          }}
        />
      ))}
      {candidates.length === 0 && (
        <View style={styles.state}>
          {directory.data ? <Empty title={t('没有可添加的成员')} /> : <LoadState query={directory} />}
        </View>
      )}
    </Sheet>
  );
}

const styles = StyleSheet.create({ state: { minHeight: 160 } });
