import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import { StyleSheet, View } from 'react-native';
import { color } from '@/ui';

type ManagerAvatarProps = {
  size?: number;
  /** It has been switched off, or rests. */
  off?: boolean;
};

/** Stands for the project manager AI of a space. */
export function ManagerAvatar({ size = 36, off = false }: ManagerAvatarProps) {
  return (
    <View
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      style={[styles.avatar, { width: size, height: size, borderRadius: size / 2 }, off && styles.off]}
    >
      <MaterialCommunityIcons
        name="robot-outline"
        size={Math.round(size / 2)}
        color={off ? color.textTertiary : color.brand}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  avatar: { alignItems: 'center', justifyContent: 'center', backgroundColor: color.brandSoft },
  off: { backgroundColor: color.bgMuted },
});
