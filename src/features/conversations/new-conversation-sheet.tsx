import Ionicons from '@expo/vector-icons/Ionicons';
import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import { router } from 'expo-router';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useReplaceWithConversation } from '@/core/links/navigation';
import { t } from '@/i18n/locale';
import { color, radius, space, Text, useBottomGap } from '@/ui';
import { NEW_WORK_DRAFT_ID } from './titles';

const ROW_HEIGHT = 64;

/** The share of a screen's height that the sheet takes: on a low one, or one held sideways, more than usual. */
export function useNewConversationShare(): number {
  const { height } = useWindowDimensions();
  const { top } = useSafeAreaInsets();
  const needed = space.l + 3 * ROW_HEIGHT + useBottomGap(space.l);
  return Math.min(1, Math.max(0.32, needed / (height - top)));
}

/** Where every new conversation begins. The choice takes the sheet's place. */
export function NewConversationSheet() {
  const replaceWithConversation = useReplaceWithConversation();
  const bottom = useBottomGap(space.l);
  const icon = { size: 22, color: color.accentInk };
  return (
    <View accessibilityLabel={t('新建对话')} style={[styles.panel, { paddingBottom: bottom }]}>
      <Choice
        icon={<Ionicons name="person-outline" {...icon} />}
        label={t('同事对话')}
        onPress={() => router.replace('/chat/new-direct')}
      />
      <Choice
        icon={<Ionicons name="people-outline" {...icon} />}
        label={t('群组对话')}
        onPress={() => router.replace('/chat/new-group')}
      />
      <Choice
        icon={<MaterialCommunityIcons name="cube-outline" {...icon} />}
        label={t('工作对话')}
        onPress={() => replaceWithConversation(NEW_WORK_DRAFT_ID)}
      />
    </View>
  );
}

function Choice({ icon, label, onPress }: { icon: ReactNode; label: string; onPress: () => void }) {
  return (
    <Pressable
      role="button"
      accessibilityLabel={label}
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <View style={styles.well}>{icon}</View>
      <Text variant="listTitle">{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  panel: { flex: 1, paddingTop: space.l, backgroundColor: color.surface },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.l,
    minHeight: ROW_HEIGHT,
    paddingHorizontal: space.gutter,
  },
  pressed: { backgroundColor: color.bgHover },
  well: {
    width: 44,
    height: 44,
    borderRadius: radius.pill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.accentSurface,
  },
});
