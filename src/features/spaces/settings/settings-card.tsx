import { Children, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { color, HIT, space, Text } from '@/ui';
import { Card } from '@/ui/form';

type SettingsCardProps = {
  title?: string;
  icon?: ReactNode;
  /** The rows; a condition may stand in place of one. */
  children: ReactNode;
};

/** Rows on one card, with a hairline above each but the very first thing. */
export const SettingsCard = ({ title, icon, children }: SettingsCardProps) => (
  <Card padded={false} style={styles.card}>
    {title && (
      <View style={styles.heading}>
        {icon}
        <Text variant="bodyStrong" role="heading">
          {title}
        </Text>
      </View>
    )}
    {Children.toArray(children).map((row, index) => (
      <View key={index}>
        {(title || index > 0) && <View style={styles.line} />}
        {row}
      </View>
    ))}
  </Card>
);

const styles = StyleSheet.create({
  card: { overflow: 'hidden' },
  heading: { flexDirection: 'row', alignItems: 'center', minHeight: HIT, gap: space.m, paddingHorizontal: space.l },
  line: { height: StyleSheet.hairlineWidth, marginLeft: space.l, backgroundColor: color.divider },
});
