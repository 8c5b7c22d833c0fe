import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { color, space, Text } from '@/ui';

type CentredNoticeProps = {
  icon?: ComponentProps<typeof MaterialCommunityIcons>['name'];
  title: string;
  text?: string;
  action?: ReactNode;
};

/** Says in the middle of the page why there is nothing to see. */
export function CentredNotice({ icon, title, text, action }: CentredNoticeProps) {
  return (
    <View style={styles.notice}>
      {icon && <MaterialCommunityIcons name={icon} size={40} color={color.textTertiary} />}
      <Text variant="listTitle" tone="secondary" style={styles.text}>
        {title}
      </Text>
      {text && (
        <Text variant="value" tone="tertiary" style={styles.text}>
          {text}
        </Text>
      )}
      {action}
    </View>
  );
}

const styles = StyleSheet.create({
  notice: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.l, padding: space.xxl },
  text: { textAlign: 'center' },
});
