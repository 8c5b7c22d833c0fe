import { StyleSheet, Text } from 'react-native';

type OnlySpokenProps = {
  children: string;
  /** For a field that takes its name from here, and alone says it. */
  id?: string;
};

/** Words that only a screen reader says, where others see by a side, a place or a colour what is meant. */
export const OnlySpoken = ({ children, id }: OnlySpokenProps) => (
  <Text nativeID={id} aria-hidden={id ? true : undefined} style={styles.unseen}>
    {children}
  </Text>
);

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
