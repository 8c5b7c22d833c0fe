import { Image } from 'expo-image';
import { useState } from 'react';
import { StyleSheet, View, type ViewProps } from 'react-native';
import { Text } from './text';
import { color, type } from './tokens';

const CJK = /[\u4E00-\u9FFF]/;

/** A Chinese name is known by its last character, any other by its first. */
export function initialOf(name?: string | null): string {
  const characters = [...(name ?? '').trim()];
  if (!characters.length) return '?';
  return CJK.test(characters.join('')) ? characters.at(-1)! : characters[0]!.toUpperCase();
}

export type AvatarProps = Omit<ViewProps, 'style'> & {
  name?: string | null;
  /** The picture's address; without one, or when it can't be loaded, `children` show, or else the initial. */
  uri?: string | null;
  size?: number;
  tone?: 'human' | 'assistant' | 'work';
};

export function Avatar({ name, uri, size = 40, tone = 'human', children, ...rest }: AvatarProps) {
  const [failed, setFailed] = useState<string | null>(null);
  const circle = { width: size, height: size, borderRadius: size / 2 };
  // The key keeps a reused row from showing the person before until the new picture has loaded.
  if (uri && uri !== failed) {
    return (
      <Image
        {...rest}
        source={{ uri }}
        recyclingKey={uri}
        contentFit="cover"
        onError={() => setFailed(uri)}
        style={circle}
      />
    );
  }
  if (children) return children;

  const variant = size >= 40 ? 'bodyStrong' : 'label';
  // Small faces stand in a group's picture, where the next one covers the edge of this one.
  const fontSize = size < 20 ? size * 0.5 : Math.max(11, size * 0.4);
  const lineHeight = size >= 64 ? Math.round(fontSize * 1.3) : Math.min(size, type[variant].lineHeight);
  return (
    <View {...rest} style={[styles.box, circle, styles[tone]]}>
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
