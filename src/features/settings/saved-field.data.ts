import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useLeftWithKeyboard } from '@/ui';
import { FIELD_MAX, fieldPatch, type ProfileField } from './profile-rules';
import { saveField } from './settings.data';

/** What a text field needs to show a field of the settings, and to save what was typed into it once it is left. */
export function useSavedField(field: ProfileField, stored: string) {
  const client = useQueryClient();
  const [typed, setTyped] = useState<string | null>(null);
  /** Set by typing only: whoever just passes through the field must not send what it said before. */
  const isUnsaved = useRef(false);

  const save = async () => {
    if (typed === null || !isUnsaved.current) return;
    isUnsaved.current = false;
    const patch = fieldPatch(field, typed, stored);
    if (!patch) return typed.trim() || setTyped(null);
    // Tried anew the next time the field is left.
    if (!(await saveField(client, patch))) isUnsaved.current = true;
  };

  // The way back takes the screen away with the field still in use.
  const saveLast = useEffectEvent(save);
  useEffect(() => () => void saveLast(), []);

  return {
    ref: useLeftWithKeyboard(),
    value: typed ?? stored,
    maxLength: FIELD_MAX[field],
    onChangeText: (text: string) => {
      isUnsaved.current = true;
      setTyped(text);
    },
    onEndEditing: () => void save(),
  };
}
