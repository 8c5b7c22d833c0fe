import { useState } from 'react';
import { t } from '@/i18n/locale';
import { Input, useLeftWithKeyboard } from '@/ui';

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

  const field = useLeftWithKeyboard();

  const save = async () => {
    const wanted = text.trim();
    if (!wanted || wanted === name || !(await onRename(wanted))) setText(name);
  };

  return (
    <Input
      ref={field}
      value={text}
      onChangeText={setText}
      onEndEditing={() => void save()}
      maxLength={10}
      returnKeyType="done"
      accessibilityLabel={t('群聊名称')}
    />
  );
}
