import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { color } from './tokens';

type IconBadgeProps = { name: ComponentProps<typeof Ionicons>['name']; size: number; iconSize: number };

/** An icon in a soft round field of the brand's colour. */
export function IconBadge({ name, size, iconSize }: IconBadgeProps) {
  return (
    <View style={[styles.badge, { width: size, height: size, borderRadius: size / 2 }]}>
      <Ionicons name={name} size={iconSize} color={color.brand} />
    </View>
  );
}

const styles = StyleSheet.create({
  badge: { backgroundColor: color.brandSoft, alignItems: 'center', justifyContent: 'center' },
});
