import { StyleSheet, View } from 'react-native';
import { Text } from './text';
import { color, type } from './tokens';

const CJK = /[\u4E00-\u9FFF]/;

/** A Chinese name is known by its last character, any other by its first. */
export function initialOf(name?: string | null): string {
  const characters = [...(name ?? '').trim()];
  if (!characters.length) return '?';
  return CJK.test(characters.join('')) ? characters.at(-1)! : characters[0]!.toUpperCase();
}

export type AvatarProps = { name?: string | null; size?: number; tone?: 'human' | 'assistant' | 'work' };

/** Stands for somebody without a picture. Read out, the letter would only get in the way of the name beside it. */
export function Avatar({ name, size = 40, tone = 'human' }: AvatarProps) {
  const circle = { width: size, height: size, borderRadius: size / 2 };
  const variant = size >= 40 ? 'bodyStrong' : 'label';
  // Small faces stand in a group's picture, where the next one covers the edge of this one.
  const fontSize = size < 20 ? size * 0.5 : Math.max(11, size * 0.4);
  const lineHeight = size >= 64 ? Math.round(fontSize * 1.3) : Math.min(size, type[variant].lineHeight);
  return (
    <View aria-hidden importantForAccessibility="no-hide-descendants" style={[styles.box, circle, styles[tone]]}>
      <Text variant={variant} tone={tone === 'human' ? 'accent' : 'inverse'} style={{ fontSize, lineHeight }}>
        {initialOf(name)}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { alignItems: 'center', justifyContent: 'center' },
  human: { backgroundColor: color.avatarHuman },
  assistant: { backgroundColor: color.brand },
  work: { backgroundColor: color.brandSecondary, borderRadius: 10 },
});
