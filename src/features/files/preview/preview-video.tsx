import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSession } from '@/core/session/session';
import { Loading, space } from '@/ui';
import { useVideoMeta } from '../media/clip.data';
import type { Box } from '../media/clip-frame';
import { VideoPlayer } from '../media/video-player';

/** A video as large as the page allows. */
export function PreviewVideo({ fileId, name }: { fileId: string; name: string }) {
  const { data: session } = useSession();
  const viewerId = session?.employeeId;
  const { data: meta = null, isPending } = useVideoMeta(fileId, viewerId);
  const [box, setBox] = useState<Box | null>(null);
  const measure = ({ width, height }: Box) =>
    setBox({ width: Math.max(1, width - 2 * space.gutter), height: Math.max(1, height - 2 * space.gutter) });
  return (
    <View style={styles.stage} onLayout={({ nativeEvent }) => measure(nativeEvent.layout)}>
      {viewerId && box && !isPending ? (
        <VideoPlayer fileId={fileId} name={name} viewerId={viewerId} meta={meta} box={box} />
      ) : (
        <Loading />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ stage: { flex: 1, alignItems: 'center', justifyContent: 'center' } });
