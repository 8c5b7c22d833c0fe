import type { GroupDetail } from '@/contracts/groups';
import { useSavedText } from '@/core/form/saved-text';
import { StrandedText } from '@/core/form/stranded-text';
import { Input } from '@/ui';

type GroupNameInputProps = {
  group: GroupDetail;
  /** Of the heading above it. */
  labelId: string;
  /** Whether the site has decided: the group shows its new name then, or keeps the old one. */
  onRename: (name: string) => Promise<boolean>;
};

/** Renames the group when the field is left. */
export function GroupNameInput({ group: { id, name }, labelId, onRename }: GroupNameInputProps) {
  const { left, ...field } = useSavedText(`groups/${id}/name`, name, async (typed) => {
    const wanted = typed.trim();
    return !wanted || wanted === name || onRename(wanted);
  });
  return (
    <>
      <Input {...field} maxLength={10} returnKeyType="done" aria-labelledby={labelId} />
      <StrandedText {...left} />
    </>
  );
}
