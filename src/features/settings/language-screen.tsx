import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet } from 'react-native';
import { LOCALE_NAMES, setLocale, t, UI_LOCALES, useChosenLocale } from '@/i18n/locale';
import { color, space, Text } from '@/ui';
import { Group } from './widgets/group';
import { SettingsPage } from './widgets/settings-page';

export function LanguageScreen() {
  const chosen = useChosenLocale();
  return (
    <SettingsPage>
      <Group>
        {[null, ...UI_LOCALES].map((locale) => {
          const isChosen = locale === chosen;
          return (
            <Pressable
              key={locale ?? 'system'}
              role="radio"
              aria-checked={isChosen}
              onPress={() => !isChosen && void setLocale(locale)}
              style={({ pressed }) => [styles.row, pressed && styles.pressed]}
            >
              <Text variant="listTitle" style={styles.label}>
                {locale ? LOCALE_NAMES[locale] : t('跟随系统')}
              </Text>
              {isChosen && <Ionicons name="checkmark" size={20} color={color.brand} />}
            </Pressable>
          );
        })}
      </Group>
    </SettingsPage>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 52, paddingHorizontal: space.gutter },
  pressed: { backgroundColor: color.bgHover },
  label: { flex: 1 },
});
