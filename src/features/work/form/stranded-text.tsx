import { type StyleProp, View, type ViewStyle } from 'react-native';
import { UnsentText } from './unsent-text';
import { useStrandedText } from './unsent-text.data';

type StrandedTextProps = {
  /** Begins the places of all that one can write there. */
  places: string;
  /** Where one is writing now. */
  current?: string | null;
  style?: StyleProp<ViewStyle>;
};

/** What somebody was writing when that came to an end elsewhere, until they have taken it or let it go. */
export function StrandedText({ places, current = null, style }: StrandedTextProps) {
  const [text, drop] = useStrandedText(places, current);
  if (!text.trim()) return null;
  return (
    <View style={style}>
      <UnsentText text={text} onDrop={drop} />
    </View>
  );
}
