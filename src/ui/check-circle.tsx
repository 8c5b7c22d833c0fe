import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, View } from 'react-native';
import { color, radius } from './tokens';

/** Shows whether a row is chosen; the row itself takes the press. */
export function CheckCircle({ checked }: { checked: boolean }) {
  return (
    <View style={[styles.circle, checked && styles.checked]}>
      {checked && <Ionicons name="checkmark" size={14} color={color.textInverse} />}
    </View>
  );
}

const styles = StyleSheet.create({
  circle: {
    width: 22,
    height: 22,
    borderRadius: radius.pill,
    borderWidth: 1.5,
    borderColor: color.borderStrong,
    backgroundColor: color.surface,
    alignItems: 'center',
    justifyContent: 'center',
  },
  checked: { borderColor: color.brand, backgroundColor: color.brand },
});
