import { StyleSheet, View } from 'react-native';
import { color, radius, space, Text } from '@/ui';
import { Glyph, type GlyphName } from '../glyph';
import type { CapsuleTone } from '../run-texts';

const LOOKS: Record<CapsuleTone, { backgroundColor: string; ink: string }> = {
  accent: { backgroundColor: color.accentSurface, ink: color.accentInk },
  failed: { backgroundColor: color.dangerSoft, ink: color.danger },
  pending: { backgroundColor: color.warningBg, ink: color.warning },
};

type CapsuleProps = { tone: CapsuleTone; icon: GlyphName; text: string };

/** One step in a few words. */
export function Capsule({ tone, icon, text }: CapsuleProps) {
  const { backgroundColor, ink } = LOOKS[tone];
  return (
    <View style={[styles.capsule, { backgroundColor }]}>
      <Glyph name={icon} size={16} ink={ink} />
      <Text variant="label" style={[styles.text, { color: ink }]}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  capsule: {
    flexDirection: 'row',
    alignSelf: 'flex-start',
    gap: space.s,
    maxWidth: '100%',
    paddingHorizontal: space.l,
    paddingVertical: space.xs,
    borderRadius: radius.bubble,
  },
  text: { flexShrink: 1, fontWeight: '500' },
});
