import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button, IconBadge, Sheet, space, Text } from '@/ui';
import { InAppBanner } from './in-app-banner';
import { addPromptHost, answerRationale, type Rationale, usePrompts } from './prompts';

/** Shows explanations and banners above every screen; mounted once, at the root. */
export function PlatformPrompts() {
  const { rationale, banner } = usePrompts();
  const { top } = useSafeAreaInsets();
  // Stays drawn while its sheet slides away.
  const [last, setLast] = useState<Rationale | null>(null);
  if (rationale && rationale !== last) setLast(rationale);

  useEffect(addPromptHost, []);

  return (
    <>
      <Sheet visible={rationale !== null} onClose={() => answerRationale(false)}>
        {last && <RationaleBody rationale={last} />}
      </Sheet>
      <View style={[styles.overlay, { top: top + space.m }]}>
        {banner && <InAppBanner key={banner.id} banner={banner} />}
      </View>
    </>
  );
}

function RationaleBody({ rationale: { icon, title, body, confirm, dismiss } }: { rationale: Rationale }) {
  return (
    <View style={styles.body}>
      <IconBadge name={icon === 'microphone' ? 'mic-outline' : 'notifications-outline'} size={48} iconSize={24} />
      <Text variant="dialogTitle" role="heading" style={styles.centred}>
        {title}
      </Text>
      <Text tone="secondary" style={styles.centred}>
        {body}
      </Text>
      <View style={styles.buttons}>
        <Button variant="secondary" label={dismiss} style={styles.button} onPress={() => answerRationale(false)} />
        <Button label={confirm} style={styles.button} onPress={() => answerRationale(true)} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  overlay: { position: 'absolute', left: space.xl, right: space.xl, zIndex: 999, pointerEvents: 'box-none' },
  body: { alignItems: 'center', gap: space.l, paddingHorizontal: space.xxl, paddingTop: space.xl },
  centred: { textAlign: 'center' },
  buttons: { flexDirection: 'row', alignSelf: 'stretch', gap: space.l, marginTop: space.m },
  button: { flex: 1 },
});
