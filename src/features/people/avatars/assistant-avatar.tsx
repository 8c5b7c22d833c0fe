import { Image } from 'expo-image';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Path, Rect } from 'react-native-svg';
import { usePictureSource } from '@/core/http/picture-source';
import { useSession } from '@/core/session/session';
import { useSocketReconnect } from '@/core/socket/socket-hooks';
import { color } from '@/ui';
import { assistantPicturePath } from '../avatars.data';
import { circle, SIZE, shapes } from './avatar-shape';

/** How each assistant's picture loaded last, so that a missing one is asked for once. */
const pictureLoaded = new Map<string, boolean>();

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
  const [outcome, setOutcome] = useState<{ path: string; loaded: boolean } | null>(null);

  const loaded = path === null ? undefined : outcome?.path === path ? outcome.loaded : pictureLoaded.get(path);
  const drawn = path !== null && source !== null && loaded !== false;
  const settle = (result: boolean) => {
    if (path === null) return;
    pictureLoaded.set(path, result);
    setOutcome({ path, loaded: result });
  };
  useSocketReconnect(() => {
    // This one is there, so that only the line can have failed.
    if (fileId && loaded === false) settle(true);
  });

  return (
    <View style={[shapes.clip, shapes.centred, styles.assistant, circle(size)]}>
      {(!drawn || (!isOwn && !loaded)) && <AssistantMark size={Math.round(0.42 * size)} />}
      {drawn && (
        <Image
          source={source}
          cachePolicy={isOwn ? 'disk' : 'memory'}
          contentFit="cover"
          onLoad={() => settle(true)}
          onError={() => settle(false)}
          style={StyleSheet.absoluteFill}
        />
      )}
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
