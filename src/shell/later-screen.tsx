import { Ionicons } from '@expo/vector-icons';
import { StyleSheet, View } from 'react-native';
import { color, Screen, space, Text } from '@/ui';

/** "ConversationListScreen" reads "Conversation list". */
const wordsOf = (name: string): string =>
  name.replace(/Screen$/, '').replace(/(?<=[a-z])[A-Z]/g, (letter) => ` ${letter.toLowerCase()}`);

/** Stands in for a screen that is still to be built. */
export function LaterScreen({ name }: { name: string }) {
  return (
    <Screen edges={['top', 'bottom']} style={styles.page}>
      <View style={styles.badge}>
        <Ionicons name="construct-outline" size={28} color={color.brand} />
      </View>
      <Text variant="listTitle" tone="secondary">
        {wordsOf(name)}
      </Text>
    </Screen>
  );
}

const styles = StyleSheet.create({
  page: { alignItems: 'center', justifyContent: 'center', gap: space.l },
  badge: {
    width: 64,
    height: 64,
    borderRadius: 32,
    backgroundColor: color.brandSoft,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
