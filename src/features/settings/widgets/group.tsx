import { Children, isValidElement, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { color, radius, space, Text } from '@/ui';

type GroupProps = {
  title?: string;
  /** Stands below the title. */
  description?: ReactNode;
  /** The rows; a condition may stand in place of one. */
  children?: ReactNode;
  footer?: string;
};

/** Rows that belong together, on one ground. */
export function Group({ title, description, children, footer }: GroupProps) {
  const rows = Children.toArray(children).filter(isValidElement);
  return (
    <View style={styles.group}>
      <View style={styles.card}>
        {title ? (
          <View style={styles.heading}>
            <Text variant="listTitle" role="heading" style={styles.title}>
              {title}
            </Text>
            {description ? (
              <Text variant="label" tone="tertiary">
                {description}
              </Text>
            ) : null}
          </View>
        ) : null}
        {rows.map((row, index) => (
          <View key={row.key}>
            {index > 0 && <View style={styles.line} />}
            {row}
          </View>
        ))}
      </View>
      {footer ? (
        <Text variant="label" tone="tertiary" style={styles.footer}>
          {footer}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  group: { marginHorizontal: space.gutter, gap: space.s },
  card: { borderRadius: radius.card, backgroundColor: color.surface, overflow: 'hidden' },
  heading: { paddingHorizontal: space.gutter, paddingTop: space.l, paddingBottom: space.xs, gap: space.xs },
  title: { fontWeight: '600' },
  line: { height: StyleSheet.hairlineWidth, marginLeft: space.gutter, backgroundColor: color.divider },
  footer: { paddingHorizontal: space.xs },
});
