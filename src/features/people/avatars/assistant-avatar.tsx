import { StyleSheet, View } from 'react-native';
import { usePictureSource } from '@/core/pictures/picture-source';
import { SitePicture } from '@/core/pictures/site-picture';
import { useSession } from '@/core/session/session';
import { color } from '@/ui';
import { assistantPicturePath } from '../avatars.data';
import { circle, SIZE, shapes } from './avatar-shape';

type AssistantAvatarProps = {
  size?: number;
  /** Left out for the user's own assistant; null stands for another one without an id. */
  assistantId?: string | null;
};

/** An assistant's picture, or the assistant's mark. */
export function AssistantAvatar({ size = SIZE, assistantId }: AssistantAvatarProps) {
  const { data: session } = useSession();
  const isOwn = assistantId === undefined || (assistantId !== null && assistantId === session?.assistantId);
  const id = isOwn ? session?.assistantId : assistantId;
  const fileId = isOwn ? session?.assistantAvatarFileId : null;
  // Only of the own assistant is it known beforehand whether there is a picture.
  const path = id && (fileId || !isOwn) ? assistantPicturePath(id, fileId) : null;
  const source = usePictureSource(path, fileId ? `assistant-avatar:${fileId}` : undefined);
  const mark = <AssistantMark size={Math.round(0.42 * size)} />;
  return (
    <View style={[shapes.clip, shapes.centred, styles.assistant, circle(size)]}>
      <SitePicture
        source={source}
        cachePolicy={isOwn ? 'disk' : 'memory'}
        mayLack={!fileId}
        awaited={isOwn ? null : mark}
        fallback={mark}
      />
    </View>
  );
}

/** The mark's field is 24 by 24. Of each stroke: left, top, width and height. */
const STROKES = [
  [11, 3, 2, 5],
  [7, 3, 6, 2],
  [16, 11, 5, 2],
  [11, 16, 2, 5],
  [11, 19, 6, 2],
  [3, 11, 5, 2],
].map(([left, top, width, height]) => ({ position: 'absolute' as const, left, top, width, height, borderRadius: 1 }));

/** Made of views, as it stands in the first row: the library for drawings would have to run before that. */
export function AssistantMark({ size = 20, tint = color.textInverse }: { size?: number; tint?: string }) {
  return (
    <View style={{ width: size, height: size }}>
      <View style={[styles.field, { transform: [{ scale: size / 24 }] }]}>
        <View style={[styles.core, { borderColor: tint }]} />
        {STROKES.map((stroke) => (
          <View key={`${stroke.left} ${stroke.top}`} style={[stroke, { backgroundColor: tint }]} />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  assistant: { backgroundColor: color.brand },
  field: { width: 24, height: 24, transformOrigin: 'top left' },
  core: { position: 'absolute', left: 7, top: 7, width: 10, height: 10, borderWidth: 2, borderRadius: 3 },
});
