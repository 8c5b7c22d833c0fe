import { Input, useSavedText } from '@/ui';

type GroupNameInputProps = {
  name: string;
  /** Of the heading above it. */
  labelId: string;
  /** Settles when the group shows its new name, or keeps the old one. */
  onRename: (name: string) => Promise<unknown>;
};

/** Renames the group when the field is left. */
export function GroupNameInput({ name, labelId, onRename }: GroupNameInputProps) {
  const field = useSavedText(name, async (typed) => {
    const wanted = typed.trim();
    if (wanted && wanted !== name) await onRename(wanted);
    return true;
  });
  return <Input {...field} maxLength={10} returnKeyType="done" aria-labelledby={labelId} />;
}
