import { useQuery } from '@tanstack/react-query';
import { StyleSheet } from 'react-native';
import { usePillFloor } from '@/core/busy/pill-room';
import { goToGate } from '@/core/entrance/enter-site';
import { CLIENT, CLIENT_VERSION } from '@/core/http/client';
import { t } from '@/i18n/locale';
import { ActionPage, BrandMark, Button, space, Text } from '@/ui';
import { openUpdate } from './open-update';
import { releasePolicyQuery } from './release-policy';
import { isBelowMinimum, latestVersion } from './versions';

/** Where a client ends that the site no longer serves. */
export function UpdateScreen() {
  const onActionsLayout = usePillFloor();
  const { data: policy, isFetching, refetch } = useQuery({ ...releasePolicyQuery, staleTime: 0 });
  const isBlocked = !policy || isBelowMinimum(policy, CLIENT, CLIENT_VERSION);
  const latest = latestVersion(policy, CLIENT);
  const current = CLIENT_VERSION;

  return (
    <ActionPage
      onActionsLayout={onActionsLayout}
      contentStyle={styles.page}
      actions={
        <>
          <Button label={t('立即更新')} onPress={() => void openUpdate(policy)} />
          {isBlocked ? (
            <Button variant="text" label={t('重新检查')} loading={isFetching} onPress={() => void refetch()} />
          ) : (
            <Button variant="text" label={t('继续使用')} onPress={goToGate} />
          )}
        </>
      }
    >
      <BrandMark />
      <Text variant="dialogTitle" role="heading" style={[styles.centred, styles.title]}>
        {t('需要更新')}
      </Text>
      <Text tone="secondary" style={styles.centred}>
        {isBlocked ? t('当前版本已不再支持，请更新到最新版本后继续使用。') : t('当前版本可以继续使用。')}
      </Text>
      {policy?.message ? <Text style={styles.centred}>{policy.message}</Text> : null}
      <Text variant="label" tone="tertiary" style={styles.centred}>
        {latest
          ? t('当前版本 {current} · 最新版本 {latest}', { current, latest })
          : t('当前版本 {current}', { current })}
      </Text>
    </ActionPage>
  );
}

const styles = StyleSheet.create({
  page: { alignItems: 'center', justifyContent: 'center', gap: space.l, padding: space.xxl },
  title: { marginTop: space.m },
  centred: { textAlign: 'center' },
});
