import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button, IconBadge, Sheet, space, Text } from '@/ui';
import { addPromptHost, answerRationale, type Rationale, usePrompts } from './prompts';

/** Explains above every screen what a permission is for; mounted once, at the root. */
export function PlatformPrompts() {
  const { rationale } = usePrompts();
  // Stays drawn while its sheet slides away.
  const [last, setLast] = useState<Rationale | null>(null);
  if (rationale && rationale !== last) setLast(rationale);

  useEffect(addPromptHost, []);

  return (
    <Sheet visible={rationale !== null} onClose={() => answerRationale(false)}>
      {last && <RationaleBody rationale={last} />}
    </Sheet>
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
  body: { alignItems: 'center', gap: space.l, paddingHorizontal: space.xxl, paddingTop: space.xl },
  centred: { textAlign: 'center' },
  buttons: { flexDirection: 'row', alignSelf: 'stretch', gap: space.l, marginTop: space.m },
  button: { flex: 1 },
});
