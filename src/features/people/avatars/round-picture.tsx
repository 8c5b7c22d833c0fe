import { View } from 'react-native';
import { SitePicture, type SitePictureProps } from '@/core/pictures/site-picture';
import { color } from '@/ui';
import { circle, shapes } from './avatar-shape';

/** A face in a circle, or what stands for it. */
export const RoundPicture = ({ size, ...picture }: Omit<SitePictureProps, 'frame'> & { size: number }) => (
  <SitePicture
    {...picture}
    frame={(image) => <View style={[shapes.clip, circle(size), { backgroundColor: color.avatarHuman }]}>{image}</View>}
  />
);
