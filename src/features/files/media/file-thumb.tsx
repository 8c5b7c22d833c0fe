import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { usePictureSource } from '@/core/pictures/picture-source';
import { SitePicture } from '@/core/pictures/site-picture';
import { useSession } from '@/core/session/session';
import { color, radius } from '@/ui';
import { mediaPaths } from './media';

type FileThumbProps = {
  id: string;
  size: number;
  /** Stands there until the picture has come. */
  badge: ReactNode;
};

/** A picture of the site, small enough to stand beside its name. */
export function FileThumb({ id, size, badge }: FileThumbProps) {
  const { data: session } = useSession();
  const source = usePictureSource(session ? mediaPaths.image(id, session.employeeId) : null, `file:${id}`);
  return (
    <SitePicture
      source={source}
      awaited={badge}
      fallback={badge}
      frame={(picture) => <View style={[styles.frame, { width: size, height: size }]}>{picture}</View>}
    />
  );
}

const styles = StyleSheet.create({
  frame: { overflow: 'hidden', borderRadius: radius.control, backgroundColor: color.accentSurface },
});
