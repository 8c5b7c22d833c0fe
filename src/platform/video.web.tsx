import { createElement, useEffect, useImperativeHandle, useRef, useState } from 'react';
import type { VideoProps, VideoSource } from './video-types';

/** A browser sends no headers for a video, so that one which needs them is loaded whole first. */
function useAddress({ uri, headers }: VideoSource, onError: () => void): string | undefined {
  const [loaded, setLoaded] = useState<string>();
  const source = useRef({ uri, headers, onError });
  useEffect(() => {
    const { uri, headers, onError } = source.current;
    if (!headers) return;
    let address = '';
    fetch(uri, { headers })
      .then((answer) => (answer.ok ? answer.blob() : Promise.reject(new Error(`Answered ${answer.status}`))))
      .then((video) => {
        address = URL.createObjectURL(video);
        setLoaded(address);
      })
      .catch(onError);
    return () => URL.revokeObjectURL(address);
  }, []);
  return headers ? loaded : uri;
}

export function PlatformVideo(props: VideoProps) {
  const { ref, source, startAt, autoPlay, muted } = props;
  const video = useRef<HTMLVideoElement>(null);
  const src = useAddress(source, () => props.onError(startAt));
  const play = () => void video.current?.play().catch(() => {});
  const seek = (seconds: number) => {
    if (video.current) video.current.currentTime = seconds;
  };
  useImperativeHandle(ref, () => ({
    play,
    seek,
    pause: () => video.current?.pause(),
    replay: () => {
      seek(0);
      play();
    },
    enterFullscreen: async () => video.current?.requestFullscreen(),
  }));

  const tellTime = ({ currentTarget }: { currentTarget: HTMLVideoElement }) => {
    const { buffered, currentTime } = currentTarget;
    props.onTime(currentTime, buffered.length ? buffered.end(buffered.length - 1) : 0);
  };
  return createElement('video', {
    ref: video,
    src,
    muted,
    playsInline: true,
    onLoadStart: () => props.onLoading(true),
    onLoadedMetadata: ({ currentTarget }) => {
      props.onDuration(currentTarget.duration);
      if (startAt > 0) seek(startAt);
      if (autoPlay) play();
    },
    onLoadedData: props.onFirstFrame,
    onWaiting: () => props.onLoading(true),
    onCanPlay: () => props.onLoading(false),
    onPlay: () => props.onPlaying(true),
    onPause: () => props.onPlaying(false),
    onTimeUpdate: tellTime,
    onProgress: tellTime,
    onEnded: props.onEnd,
    onVolumeChange: ({ currentTarget }) => props.onMuted(currentTarget.muted),
    onError: ({ currentTarget }) => props.onError(currentTarget.currentTime),
    style: { position: 'absolute', inset: 0, width: '100%', height: '100%', objectFit: 'contain' },
  });
}
