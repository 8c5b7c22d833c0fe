import type { DirectoryMember } from '@/contracts/people';
import { pickableMembers, useDirectoryMembers } from '@/features/people/members.data';
import { PersonPickerSheet } from '@/features/work/form/person-picker-sheet';
import { t } from '@/i18n/locale';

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
  const directory = useDirectoryMembers(visible);
  const myself: DirectoryMember = { id: me ?? '', name: t('我自己'), status: 'active' };
  return (
    <PersonPickerSheet
      visible={visible}
      onClose={onClose}
      title={t('负责人')}
      people={directory.data && [myself, ...pickableMembers(directory.data, me)]}
      query={directory}
      selectedId={(selected ?? myself).id}
      onSelect={(member) => onSelect(member.id === myself.id ? null : member)}
    />
  );
}
