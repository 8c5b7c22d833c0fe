import { StyleSheet, Text } from 'react-native';

/** Words that only a screen reader says, where others see by a side or a colour what is meant. */
export const OnlySpoken = ({ children }: { children: string }) => <Text style={styles.unseen}>{children}</Text>;

const styles = StyleSheet.create({
  // Android leaves out what is transparent as a whole, or has no size.
  unseen: {
    position: 'absolute',
    width: 1,
    height: 1,
    overflow: 'hidden',
    color: 'transparent',
    // Nobody copies what they don't see.
    userSelect: 'none',
  },
});
