import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { t } from '@/i18n/locale';
import { color, IconButton, space, Text } from '@/ui';
import { leaveScreen } from './navigation';

export const BackButton = ({ onPress }: { onPress: () => void }) => (
  <IconButton
    label={t('返回')}
    icon={<Ionicons name="arrow-back" size={22} color={color.textPrimary} />}
    leadsBack
    onPress={onPress}
  />
);

type ScreenHeaderProps = {
  title: string;
  subtitle?: string | null;
  /** Buttons at the right. */
  children?: ReactNode;
};

/** The header of a screen that shows one thing from elsewhere, with what that thing says of itself. */
export const ScreenHeader = ({ title, subtitle, children }: ScreenHeaderProps) => (
  <View style={styles.header}>
    <BackButton onPress={leaveScreen} />
    <View style={styles.titles}>
      <Text variant="navTitle" role="heading" numberOfLines={1}>
        {title}
      </Text>
      {subtitle ? (
        <Text variant="label" tone="tertiary" numberOfLines={2}>
          {subtitle}
        </Text>
      ) : null}
    </View>
    {children}
  </View>
);

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 56,
    paddingHorizontal: space.xs,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: color.divider,
  },
  titles: { flex: 1, minWidth: 0, paddingVertical: space.xs },
});
