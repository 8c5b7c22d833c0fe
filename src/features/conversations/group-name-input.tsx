import { useEffect, useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { t } from '@/i18n/locale';
import { onKeyboardHidden } from '@/platform/keyboard';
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

  // Whoever closes the keyboard with the back key leaves the screen with the next press, and the name would be lost.
  const field = useRef<TextInput>(null);
  useEffect(() => onKeyboardHidden(() => field.current?.blur()), []);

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
