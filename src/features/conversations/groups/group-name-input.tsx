import { Input, useSavedText } from '@/ui';

type GroupNameInputProps = {
  name: string;
  /** Of the heading above it. */
  labelId: string;
  /** Whether the site has decided: the group shows its new name then, or keeps the old one. */
  onRename: (name: string) => Promise<boolean>;
};

/** Renames the group when the field is left. */
export function GroupNameInput({ name, labelId, onRename }: GroupNameInputProps) {
  const field = useSavedText(name, async (typed) => {
    const wanted = typed.trim();
    return !wanted || wanted === name || onRename(wanted);
  });
  return <Input {...field} maxLength={10} returnKeyType="done" aria-labelledby={labelId} />;
}
