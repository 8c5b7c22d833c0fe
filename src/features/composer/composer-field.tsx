import type { Ref } from 'react';
import { StyleSheet, type TextInput, type TextInputProps, View } from 'react-native';
import { growsWithText, sendsByEnter } from '@/platform/text-field';
import { BareInput, color, font, HIT, space, Text } from '@/ui';

type ComposerFieldProps = Pick<TextInputProps, 'value' | 'onChangeText' | 'onFocus' | 'onBlur'> & {
  ref: Ref<TextInput>;
  /** What the field is for; `hint` says so while there is little room. */
  placeholder: string;
  hint: string;
  disabled: boolean;
  /** Shown as it is, but only the app writes in it. */
  readOnly: boolean;
  /** No more than the first lines of a long text show. */
  isLow: boolean;
  /** Somebody presses Enter where that begins no new line. */
  onEnter: () => void;
};

export function ComposerField({ placeholder, hint, disabled, readOnly, isLow, onEnter, ...rest }: ComposerFieldProps) {
  return (
    <View style={[styles.box, disabled && styles.disabled]}>
      {/* The system's own placeholder breaks into lines, and the field would stand higher empty than filled. */}
      {!rest.value && (
        <Text aria-hidden numberOfLines={1} tone="tertiary" style={styles.placeholder}>
          {hint}
        </Text>
      )}
      <BareInput
        {...rest}
        {...sendsByEnter(onEnter)}
        multiline
        editable={!disabled && !readOnly}
        name={placeholder}
        style={[styles.field, isLow && styles.low, growsWithText]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  box: { flex: 1, minWidth: 0 },
  disabled: { opacity: 0.4 },
  placeholder: {
    position: 'absolute',
    top: 11,
    left: space.xl,
    right: space.xs,
    fontSize: 15,
    lineHeight: 22,
    pointerEvents: 'none',
  },
  field: {
    minHeight: HIT,
    maxHeight: 120,
    paddingHorizontal: space.xl,
    paddingVertical: 11,
    fontFamily: font.family,
    fontSize: 15,
    lineHeight: 22,
    color: color.textPrimary,
    outlineColor: 'transparent',
  },
  low: { maxHeight: 66 },
});
