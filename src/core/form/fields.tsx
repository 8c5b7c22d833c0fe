import { StyleSheet, View, type ViewProps } from 'react-native';

/** What one enters. While it is being sent it takes nothing more: that would go with the form. */
export const Fields = ({ locked, style, ...rest }: ViewProps & { locked: boolean }) => (
  <View {...rest} style={[style, locked && styles.locked]} />
);

const styles = StyleSheet.create({ locked: { pointerEvents: 'none' } });
