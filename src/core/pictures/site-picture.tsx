import { Image, type ImageProps, type ImageSource } from 'expo-image';
import { type ReactNode, useState } from 'react';
import { StyleSheet } from 'react-native';
import { socketStatus } from '@/core/socket/socket';
import { useSocketReconnect } from '@/core/socket/socket-hooks';

export type SitePictureProps = Pick<ImageProps, 'cachePolicy' | 'contentFit' | 'transition' | 'onLoad'> & {
  /** What `usePictureSource` gives. */
  source: ImageSource | null;
  /** Stands in its place where there is none, or none to be had now. A press on it can have it tried again. */
  fallback?: ReactNode | ((tryAgain: () => void) => ReactNode);
  /** Shows until it has come. */
  awaited?: ReactNode;
  /** Draws what is around it, unless the fallback stands there. */
  frame?: (picture: ReactNode) => ReactNode;
  /** Nobody knows whether the site has it, which is asked once, however many rows would show it. */
  mayLack?: boolean;
};

/** A picture of the site, which fills its frame. One that failed is tried again as soon as there is a line. */
export function SitePicture(props: SitePictureProps) {
  const { source, fallback, awaited, frame = itself } = props;
  if (source?.uri) return <Picture key={source.uri} uri={source.uri} {...props} />;
  return typeof fallback === 'function' ? frame(awaited) : fallback;
}

/** What came of each address. */
const outcomes = new Map<string, 'loaded' | 'failed'>();

type PictureProps = SitePictureProps & { uri: string };

function Picture({ uri, fallback, awaited, frame = itself, mayLack = false, onLoad, ...image }: PictureProps) {
  const [status, setStatus] = useState(outcomes.get(uri) ?? 'awaited');
  /** Each is a new view. */
  const [attempt, setAttempt] = useState(0);
  const tryAgain = () => {
    setStatus('awaited');
    setAttempt(attempt + 1);
  };
  const settle = (outcome: 'loaded' | 'failed') => {
    setStatus(outcome);
    // Without a line nothing is known of the picture.
    if (outcome === 'loaded' || (mayLack && socketStatus.getState() === 'connected')) outcomes.set(uri, outcome);
  };
  useSocketReconnect(() => {
    // Taken back in the same moment, a failure would leave neither the picture nor what stands for it.
    if (status === 'failed' && outcomes.get(uri) !== 'failed') tryAgain();
  });

  const isPressed = typeof fallback === 'function';
  if (status === 'failed') return isPressed ? fallback(tryAgain) : fallback;
  return frame(
    <>
      {status === 'awaited' && awaited}
      <Image
        key={attempt}
        // What it shows is named beside it, or by the button that it stands in.
        accessibilityLabel=""
        cachePolicy="disk"
        contentFit="cover"
        {...image}
        onLoad={(event) => {
          settle('loaded');
          onLoad?.(event);
        }}
        // Nobody is asked to press before a second try went wrong.
        onError={() => (isPressed && attempt === 0 ? tryAgain() : settle('failed'))}
        style={StyleSheet.absoluteFill}
      />
    </>,
  );
}

const itself = (picture: ReactNode) => picture;
