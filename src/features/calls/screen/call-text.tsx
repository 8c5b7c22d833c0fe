import { callColor, Text, type TextProps } from '@/ui';

const INK = { primary: callColor.text, secondary: callColor.textSecondary, tertiary: callColor.textTertiary };

/** The kit's text on the dark ground of a call. */
export const CallText = ({
  tone = 'primary',
  style,
  ...rest
}: Omit<TextProps, 'tone'> & { tone?: keyof typeof INK }) => <Text {...rest} style={[{ color: INK[tone] }, style]} />;
