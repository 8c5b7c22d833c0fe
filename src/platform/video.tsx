import { useEventListener } from 'expo';
import { useVideoPlayer, VideoView } from 'expo-video';
import { useEffect, useImperativeHandle, useRef } from 'react';
import { StyleSheet } from 'react-native';
import type { VideoProps } from './video-types';

const UPDATE_SECONDS = 0.25;

export function PlatformVideo(props: VideoProps) {
  const { ref, source, startAt, autoPlay, muted } = props;
  const view = useRef<VideoView>(null);
  const player = useVideoPlayer(source);
  const start = useRef({ startAt, autoPlay });
  useEffect(() => {
    player.timeUpdateEventInterval = UPDATE_SECONDS;
    if (start.current.startAt > 0) player.currentTime = start.current.startAt;
    if (start.current.autoPlay) player.play();
  }, [player]);
  useEffect(() => {
    player.muted = muted;
  }, [player, muted]);

  useImperativeHandle(ref, () => ({
    play: () => player.play(),
    pause: () => player.pause(),
    replay: () => player.replay(),
    seek: (seconds) => {
      player.currentTime = seconds;
    },
    enterFullscreen: async () => view.current?.enterFullscreen(),
  }));

  useEventListener(player, 'statusChange', ({ status }) => {
    props.onLoading(status === 'loading');
    if (status === 'error') props.onError(player.currentTime);
  });
  useEventListener(player, 'sourceLoad', ({ duration }) => props.onDuration(duration));
  useEventListener(player, 'playingChange', ({ isPlaying }) => props.onPlaying(isPlaying));
  useEventListener(player, 'timeUpdate', ({ currentTime, bufferedPosition }) =>
    props.onTime(currentTime, Math.max(0, bufferedPosition)),
  );
  useEventListener(player, 'playToEnd', props.onEnd);
  useEventListener(player, 'mutedChange', (change) => props.onMuted(change.muted));

  return (
    <VideoView
      ref={view}
      player={player}
      nativeControls={false}
      contentFit="contain"
      // The other kind of surface ignores rounded corners, and flickers in a list.
      surfaceType="textureView"
      onFirstFrameRender={props.onFirstFrame}
      style={StyleSheet.absoluteFill}
    />
  );
}
