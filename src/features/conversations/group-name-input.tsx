import { useState } from 'react';
import { t } from '@/i18n/locale';
import { Input } from '@/ui';

type GroupNameInputProps = {
  name: string;
  /** Answers whether the group has the new name. */
  onRename: (name: string) => Promise<boolean>;
};

/** Renames the group when the field is left. */
export function GroupNameInput({ name, onRename }: GroupNameInputProps) {
  const [text, setText] = useState(name);
  const [known, setKnown] = useState(name);
  if (known !== name) {
    setKnown(name);
    setText(name);
  }

  const save = async () => {
    const wanted = text.trim();
    if (!wanted || wanted === name || !(await onRename(wanted))) setText(name);
  };

  return (
    <Input
      value={text}
      onChangeText={setText}
      onEndEditing={() => void save()}
      maxLength={10}
      returnKeyType="done"
      accessibilityLabel={t('群聊名称')}
    />
  );
}
