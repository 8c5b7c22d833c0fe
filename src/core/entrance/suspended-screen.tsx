import Ionicons from '@expo/vector-icons/Ionicons';
import { router } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { usePillFloor } from '@/core/busy/pill-room';
import { serverLabel } from '@/core/links/site-label';
import { useServer } from '@/core/site/site-store';
import { t, tText } from '@/i18n/locale';
import { ActionPage, Button, color, space, Text } from '@/ui';
import { clearSuspendedNotice, useSiteDescriptor, useSuspendedNotice } from './descriptor';
import { goToGate } from './enter-site';

/** Said by every suspended site; only another message is worth a line of its own. */
const SUSPENDED = '服务已暂停，请联系 Velmora';

export function SuspendedScreen() {
  const onActionsLayout = usePillFloor();
  const { server } = useServer();
  const notice = useSuspendedNotice();
  const descriptor = useSiteDescriptor();
  const message = notice.message || descriptor.data?.statusMessage;
  const title = t(SUSPENDED);
  const tellsMore = message && message !== SUSPENDED && message !== title;

  const checkAgain = async () => {
    const { data } = await descriptor.refetch();
    if (data?.status !== 'active') return;
    clearSuspendedNotice();
    goToGate();
  };

  return (
    <ActionPage
      onActionsLayout={onActionsLayout}
      contentStyle={styles.page}
      actions={
        <>
          <Button label={t('重新检查')} loading={descriptor.isFetching} onPress={checkAgain} />
          <Button variant="text" label={t('切换服务器')} onPress={() => router.push('/servers')} />
        </>
      }
    >
      <View style={styles.badge}>
        <Ionicons name="pause-circle-outline" size={32} color={color.warning} />
      </View>
      <Text variant="dialogTitle" role="heading" style={styles.centred}>
        {title}
      </Text>
      <Text tone="secondary" style={styles.centred}>
        {tellsMore ? tText(message) : t('站点的数据与设置均已保留，服务恢复后即可继续使用。')}
      </Text>
      <Text variant="label" tone="tertiary" style={styles.centred}>
        {t('当前服务器：{server}', { server: serverLabel(server) })}
      </Text>
    </ActionPage>
  );
}

const styles = StyleSheet.create({
  page: { alignItems: 'center', justifyContent: 'center', gap: space.l, padding: space.xxl },
  badge: {
    width: 64,
    height: 64,
    borderRadius: 32,
    marginBottom: space.m,
    backgroundColor: color.warningBg,
    alignItems: 'center',
    justifyContent: 'center',
  },
  centred: { textAlign: 'center' },
});
