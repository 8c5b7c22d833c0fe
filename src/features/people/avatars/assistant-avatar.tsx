import { StyleSheet, View } from 'react-native';
import Svg, { Path, Rect } from 'react-native-svg';
import { usePictureSource } from '@/core/http/picture-source';
import { SitePicture } from '@/core/http/site-picture';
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

export function AssistantMark({ size = 20, tint = color.textInverse }: { size?: number; tint?: string }) {
  const line = { stroke: tint, strokeWidth: 2, strokeLinecap: 'round', strokeLinejoin: 'round' } as const;
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24" fill="none">
      <Rect x={8} y={8} width={8} height={8} rx={2} {...line} />
      <Path d="M12 8V4H8M12 16v4h4M8 12H4M20 12h-4" {...line} />
    </Svg>
  );
}

const styles = StyleSheet.create({ assistant: { backgroundColor: color.brand } });
