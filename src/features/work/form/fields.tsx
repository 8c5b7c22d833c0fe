import { View, type ViewProps } from 'react-native';

/** What one enters. While it is being sent it takes nothing more: that would go with the form. */
export const Fields = ({ locked, ...rest }: ViewProps & { locked: boolean }) => (
  <View {...rest} pointerEvents={locked ? 'none' : 'auto'} />
);
