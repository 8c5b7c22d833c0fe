import { StyleSheet, View } from 'react-native';
import { serverHost, serverLabel } from '@/core/links/site-label';
import { useSession } from '@/core/session/session';
import { isSameSite } from '@/core/site/site-model';
import { useServer } from '@/core/site/site-store';
import { useOnePress } from '@/core/write/use-one-press';
import { t, tText } from '@/i18n/locale';
import { Button, color, Pill, radius, space, Text } from '@/ui';
import { enterServer, goToGate } from './enter-site';
import type { FoundSite } from './site-lookup';

/** Says which site answered, and offers to connect to it. */
export function FoundSiteCard({ server, descriptor }: FoundSite) {
  const current = useServer();
  const suspended = descriptor.status === 'suspended';
  return (
    <View style={styles.card}>
      <Text variant="label" tone="tertiary">
        {t('已找到服务器')}
      </Text>
      <Text variant="dialogTitle" role="heading">
        {serverLabel(server)}
      </Text>
      <View style={styles.pills}>
        <Pill tone="brand" label={server.kind === 'on_prem' ? t('私有部署') : t('云端')} />
        {suspended ? <Pill tone="overdue" label={t('该服务器已暂停服务')} /> : null}
      </View>
      <Text variant="value" tone="secondary" selectable>
        {serverHost(server)}
      </Text>
      {suspended && descriptor.statusMessage ? (
        <Text variant="value" tone="danger">
          {tText(descriptor.statusMessage)}
        </Text>
      ) : null}
      {current.chosen && isSameSite(current.server, server) ? (
        <BackToLogin />
      ) : (
        <ConnectButton server={server} descriptor={descriptor} />
      )}
    </View>
  );
}

function BackToLogin() {
  return (
    <>
      <Text variant="value" tone="secondary">
        {t('当前已连接到此服务器')}
      </Text>
      <Button variant="secondary" label={t('返回登录')} onPress={goToGate} style={styles.button} />
    </>
  );
}

function ConnectButton({ server, descriptor }: FoundSite) {
  const { data: session } = useSession();
  const { busy, press } = useOnePress();

  const connect = async () => {
    if (await enterServer(server, descriptor)) goToGate();
  };

  return (
    <>
      {session ? (
        <Text variant="value" tone="secondary">
          {t('切换服务器将退出当前登录')}
        </Text>
      ) : null}
      <Button
        label={t('连接到 {server}', { server: serverLabel(server) })}
        loading={busy}
        onPress={() => press(connect)}
        style={styles.button}
      />
    </>
  );
}

const styles = StyleSheet.create({
  card: { backgroundColor: color.surface, borderRadius: radius.card, padding: space.xl, gap: space.m },
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  button: { marginTop: space.m },
});
