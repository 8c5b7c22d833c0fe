import { StyleSheet } from 'react-native';
import { t } from '@/i18n/locale';
import { Button, type ButtonProps } from '@/ui';

export type FormButtonsProps = {
  onCancel: () => void;
  submit: Pick<ButtonProps, 'label' | 'variant' | 'disabled' | 'loading' | 'onPress'>;
};

/** The way back and the way on at the foot of a `FormSheet`. */
export const FormButtons = ({ onCancel, submit }: FormButtonsProps) => (
  <>
    <Button variant="secondary" label={t('取消')} onPress={onCancel} style={styles.share} />
    <Button {...submit} style={styles.share} />
  </>
);

const styles = StyleSheet.create({ share: { flex: 1 } });
