import { Text as NativeText, type TextProps as NativeTextProps, StyleSheet, useWindowDimensions } from 'react-native';
import { color, font, MAX_FONT_SCALE, MAX_TITLE_SCALE, type } from './tokens';

const TONES = {
  primary: color.textPrimary,
  secondary: color.textSecondary,
  tertiary: color.textTertiary,
  brand: color.brand,
  danger: color.danger,
  success: color.successInk,
  warning: color.warning,
  inverse: color.textInverse,
  accent: color.accentInk,
} as const;

export type TextTone = keyof typeof TONES;
export type TextVariant = keyof typeof type;
export type TextProps = Omit<NativeTextProps, 'onPress'> & { variant?: TextVariant; tone?: TextTone };

export function Text({ variant = 'body', tone = 'primary', style, 'aria-live': live, ...rest }: TextProps) {
  return (
    <NativeText
      maxFontSizeMultiplier={variant === 'pageTitle' || variant === 'display' ? MAX_TITLE_SCALE : MAX_FONT_SCALE}
      // Android's text knows every ARIA name but this one, and would never be read out.
      accessibilityLiveRegion={live === 'off' ? 'none' : live}
      {...rest}
      style={[styles.text, { color: TONES[tone] }, type[variant], style]}
    />
  );
}

/** So wide that a column holds the same words, however large the person has set the letters. */
export const useTextWidth = (width: number): number =>
  width * Math.min(Math.max(useWindowDimensions().fontScale, 1), MAX_FONT_SCALE);

const styles = StyleSheet.create({ text: { fontFamily: font.family } });
