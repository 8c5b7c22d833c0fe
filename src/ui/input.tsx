import { useEffect, useId, useImperativeHandle, useRef } from 'react';
import {
  Platform,
  StyleSheet,
  type TextInput,
  type TextInputEndEditingEvent,
  type TextInputProps,
  View,
} from 'react-native';
import { BareInput, type BareInputProps } from './bare-input';
import { FieldLabel, requiredHint } from './field-label';
import { NewerText } from './newer-text';
import { Text } from './text';
import { color, font, HIT, radius, space } from './tokens';

export type InputProps = BareInputProps & {
  label?: string;
  required?: boolean;
  hint?: string;
  /** Shown in place of the hint, with a red border. */
  error?: string | null;
  /** What somebody else has put there while one was writing. */
  newer?: string;
};

/** Android brings up no keyboard for a field that has the focus before its window has it, as in a sheet that opens. */
const FOCUSES_LATE = Platform.OS === 'android';
const FOCUS_AFTER_MS = 300;

export function Input(props: InputProps) {
  const {
    label,
    required,
    hint,
    error,
    newer,
    multiline,
    style,
    onBlur,
    onEndEditing,
    autoFocus = false,
    ref,
    ...rest
  } = props;
  const labelId = useId();
  const field = useRef<TextInput>(null);
  useImperativeHandle(ref, () => field.current as TextInput);
  const focusesLate = autoFocus && FOCUSES_LATE;
  useEffect(() => {
    if (!focusesLate) return;
    const timer = setTimeout(() => field.current?.focus(), FOCUS_AFTER_MS);
    return () => clearTimeout(timer);
  }, [focusesLate]);
  // In the browser a text field never tells the end of editing.
  const leave: TextInputProps['onBlur'] = (event) => {
    onBlur?.(event);
    if (Platform.OS === 'web') onEndEditing?.(event as unknown as TextInputEndEditingEvent);
  };
  return (
    <View style={styles.column}>
      {label ? <FieldLabel isSaidBelow id={labelId} label={label} required={required} /> : null}
      <BareInput
        aria-labelledby={label && labelId}
        accessibilityHint={requiredHint(required)}
        {...rest}
        ref={field}
        autoFocus={autoFocus && !FOCUSES_LATE}
        onBlur={leave}
        onEndEditing={onEndEditing}
        multiline={multiline}
        style={[styles.field, multiline && styles.multiline, error ? styles.wrong : null, style]}
      />
      {error ? (
        <Text variant="label" tone="danger" aria-live="polite">
          {error}
        </Text>
      ) : hint ? (
        <Text variant="label" tone="tertiary">
          {hint}
        </Text>
      ) : null}
      {newer !== undefined && <NewerText text={newer} />}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: space.s },
  field: {
    minHeight: HIT,
    borderWidth: 1,
    borderColor: color.border,
    borderRadius: radius.control,
    paddingHorizontal: space.l,
    fontFamily: font.family,
    fontSize: 15,
    color: color.textPrimary,
    backgroundColor: color.surface,
  },
  multiline: { minHeight: 96, paddingTop: 10, textAlignVertical: 'top' },
  wrong: { borderColor: color.danger },
});
