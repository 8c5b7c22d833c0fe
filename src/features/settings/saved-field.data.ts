import { useQueryClient } from '@tanstack/react-query';
import { useSavedText } from '@/core/form/saved-text';
import { FIELD_MAX, fieldPatch, type ProfileField } from './profile-rules';
import { saveField } from './settings.data';

/** What a text field needs to show a field of the settings, and to save what was typed into it once it is left. */
export function useSavedField(field: ProfileField, stored: string) {
  const client = useQueryClient();
  const input = useSavedText(`settings/${field}`, stored, async (typed) => {
    const patch = fieldPatch(field, typed, stored);
    return !patch || saveField(client, patch);
  });
  return { ...input, maxLength: FIELD_MAX[field] };
}
