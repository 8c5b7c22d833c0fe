import { type Ref, useId } from 'react';
import { TextInput, type TextInputProps } from 'react-native';
import { OnlySpoken } from './only-spoken';
import { color, MAX_FONT_SCALE } from './tokens';

export type BareInputProps = Omit<TextInputProps, 'accessibilityLabel' | 'aria-label'> & {
  /** What it is for, where neither a label nor the placeholder says so. */
  name?: string;
  ref?: Ref<TextInput>;
};

/** Takes text, without a look of its own. */
export function BareInput({ name, 'aria-labelledby': labelId, ...rest }: BareInputProps) {
  const ownId = useId();
  const unseenLabel = labelId ? undefined : (name ?? rest.placeholder);
  return (
    <>
      {unseenLabel ? <OnlySpoken id={ownId}>{unseenLabel}</OnlySpoken> : null}
      <TextInput
        // With a name of its own Android would read only the text once there is one.
        aria-labelledby={unseenLabel ? ownId : labelId}
        placeholderTextColor={color.textTertiary}
        maxFontSizeMultiplier={MAX_FONT_SCALE}
        {...rest}
      />
    </>
  );
}
