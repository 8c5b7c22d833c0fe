import { StyleSheet, View } from 'react-native';
import { t } from '@/i18n/locale';
import { Button } from './button';
import { SearchField, type SearchFieldProps } from './search-field';
import { space } from './tokens';

type SearchLineProps = Omit<SearchFieldProps, 'muted'> & { onClose: () => void };

/** The search of a tab, below its title for as long as somebody searches. */
export const SearchLine = ({ onClose, ...field }: SearchLineProps) => (
  <View style={styles.line}>
    <View style={styles.field}>
      <SearchField autoFocus {...field} />
    </View>
    <Button compact variant="text" label={t('取消')} onPress={onClose} />
  </View>
);

const styles = StyleSheet.create({
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: space.gutter,
    paddingRight: space.xs,
    paddingBottom: space.m,
  },
  field: { flex: 1 },
});
