import { StyleSheet, View } from 'react-native';
import { t } from '@/i18n/locale';
import { OnlySpoken, spokenLongPress } from '@/ui';
import { isNamedAbove, labelIn } from './body-rules';
import type { MessageProps } from './message-parts';

/** Who speaks, where nothing but the side and the colour of a message shows it. */
export function SpokenName(props: MessageProps) {
  const { message, conversationType, mine } = props;
  if (isNamedAbove(message, props)) return null;
  return <OnlySpoken>{mine ? t('我') : labelIn(conversationType, message)}</OnlySpoken>;
}

/** The same for a message that is read piece by piece: a stop of its own, with what can be done with the message. */
export function NameStop({ onLongPress, ...props }: MessageProps & { onLongPress: (() => void) | undefined }) {
  if (isNamedAbove(props.message, props)) return null;
  return (
    <View accessible {...spokenLongPress(onLongPress)} style={styles.whole}>
      <SpokenName {...props} />
    </View>
  );
}

const styles = StyleSheet.create({ whole: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } });
