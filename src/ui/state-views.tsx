import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { t } from '@/i18n/locale';
import { Button } from './button';
import { Text } from './text';
import { color, space } from './tokens';

function Centred({ children }: { children: ReactNode }) {
  return <View style={styles.centred}>{children}</View>;
}

export function Loading({ label }: { label?: string }) {
  return (
    <Centred>
      <ActivityIndicator color={color.brand} />
      {label ? (
        <Text variant="value" tone="tertiary">
          {label}
        </Text>
      ) : null}
    </Centred>
  );
}

export type EmptyProps = { title: string; body?: string; action?: { label: string; onPress: () => void } };

export function Empty({ title, body, action }: EmptyProps) {
  return (
    <Centred>
      <Text variant="listTitle" tone="secondary" style={styles.centredText}>
        {title}
      </Text>
      {body ? (
        <Text variant="value" tone="tertiary" style={styles.centredText}>
          {body}
        </Text>
      ) : null}
      {action && <Button compact variant="secondary" label={action.label} onPress={action.onPress} />}
    </Centred>
  );
}

export type FoundElsewhere = { place: string; count: number; onOpen: () => void };

/** Nothing here fits what is searched; another place that has it leads there. */
export const NoMatch = ({ elsewhere }: { elsewhere?: FoundElsewhere }) => (
  <Empty
    title={t('无匹配结果')}
    action={
      elsewhere && {
        label: t('「{place}」中有 {n} 个', { place: elsewhere.place, n: elsewhere.count }),
        onPress: elsewhere.onOpen,
      }
    }
  />
);

export type ErrorStateProps = { message?: string | null; onRetry?: () => void };

export function ErrorState({ message, onRetry }: ErrorStateProps) {
  return (
    <Centred>
      <Text tone="secondary" style={styles.centredText}>
        {message ?? t('加载失败，请稍后重试')}
      </Text>
      {onRetry && <Button compact variant="secondary" label={t('重试')} onPress={() => onRetry()} />}
    </Centred>
  );
}

const styles = StyleSheet.create({
  centred: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.l, padding: space.xxl },
  centredText: { textAlign: 'center' },
});
