import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { openFile } from '@/core/links/navigation';
import { useSession } from '@/core/session/session';
import type { MessageAttachment } from '@/features/messages/message-model';
import { color, radius } from '@/ui';
import { useVideoMeta } from './clip.data';
import { CHAT_VIDEO_BOX, fitFrame } from './clip-frame';
import { VideoPlayer } from './video-player';

/** A video in a chat. It plays in its place; a long press opens it over the whole screen. */
export function VideoAttachment({ attachment: { fileRecordId: id, name } }: { attachment: MessageAttachment }) {
  const { data: session } = useSession();
  const viewerId = session?.employeeId;
  const { data: meta = null, isPending } = useVideoMeta(id, viewerId);
  if (!viewerId || isPending) {
    return (
      <View style={[styles.frame, fitFrame(null, CHAT_VIDEO_BOX)]}>
        <ActivityIndicator color={color.brand} />
      </View>
    );
  }
  return (
    <VideoPlayer
      fileId={id}
      name={name}
      viewerId={viewerId}
      meta={meta}
      box={CHAT_VIDEO_BOX}
      onLongPress={() => openFile(id, name)}
    />
  );
}

const styles = StyleSheet.create({
  frame: {
    maxWidth: '100%',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.card,
    backgroundColor: color.accentSurface,
  },
});
