import { StyleSheet, View } from 'react-native';
import { LOCALE_NAMES, setLocale, t, UI_LOCALES, useChosenLocale } from '@/i18n/locale';
import { space } from '@/ui';
import { CheckList } from '@/ui/form';
import { SettingsPage } from './widgets/settings-page';

const SYSTEM = 'system';

export function LanguageScreen() {
  const chosen = useChosenLocale() ?? SYSTEM;
  const options = UI_LOCALES.map((value) => ({ value, label: LOCALE_NAMES[value] }));
  return (
    <SettingsPage>
      <View style={styles.list}>
        <CheckList
          role="radio"
          options={[{ value: SYSTEM, label: t('跟随系统') }, ...options]}
          chosen={[chosen]}
          onPress={(locale) => locale !== chosen && void setLocale(locale === SYSTEM ? null : locale)}
        />
      </View>
    </SettingsPage>
  );
}

const styles = StyleSheet.create({ list: { marginHorizontal: space.gutter } });
