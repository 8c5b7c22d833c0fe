import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import type { ComponentProps } from 'react';
import { View } from 'react-native';
import { shapes } from './avatar-shape';

export type IconTileProps = {
  icon: ComponentProps<typeof MaterialCommunityIcons>['name'];
  ink: string;
  ground: string;
} & Record<'size' | 'corner' | 'share', number>;

/** A square tile with an icon in it. */
export function IconTile({ icon, ink, ground, size, corner, share }: IconTileProps) {
  const shape = { width: size, height: size, borderRadius: Math.round(corner * size), backgroundColor: ground };
  return (
    <View style={[shapes.centred, shape]}>
      <MaterialCommunityIcons name={icon} size={Math.round(share * size)} color={ink} />
    </View>
  );
}
