import { StyleSheet, View } from 'react-native';
import { disablePush, enablePush, usePushState } from '@/core/push/push-state';
import type { Obstacle } from '@/core/push/subscription';
import { t } from '@/i18n/locale';
import { openSystemSettings } from '@/platform/browser';
import { Button, space, Text, toast } from '@/ui';
import { SwitchRow } from '@/ui/form';
import { Group } from '../widgets/group';

/** Whether this device shows notifications. The site keeps nothing of it. */
export function SystemNotifications() {
  const push = usePushState();
  const isBlocked = push?.permission === 'denied' && !push.canAskAgain;

  const change = async (on: boolean) => {
    try {
      const { registered, optedOut } = await (on ? enablePush() : disablePush());
      const isFlippedBack = optedOut === on;
      if (isFlippedBack) return;
      if (!on) toast(t('通知已关闭'), 'success');
      else if (registered) toast(t('通知已开启'), 'success');
    } catch {
      toast(t('操作失败'), 'error');
    }
  };

  return (
    <Group title={t('通知')}>
      <SwitchRow
        place="settings"
        label={t('系统通知')}
        description={t('新消息、AI 回复和工作提醒会以系统通知的形式提醒你，应用在后台或已关闭时也能收到。')}
        value={push?.enabled ?? false}
        disabled={!push}
        onChange={(on) => void change(on)}
      />
      {push?.enabled && push.obstacle && (
        <Text variant="value" tone="danger" aria-live="polite" style={styles.note}>
          {whyNone(push.obstacle)}
        </Text>
      )}
      {isBlocked && (
        <View style={styles.blocked}>
          <Text variant="value" tone="secondary">
            {t('请在系统设置中允许 Velmora 发送通知')}
          </Text>
          <Button compact variant="secondary" label={t('打开系统设置')} onPress={() => void openSystemSettings()} />
        </View>
      )}
    </Group>
  );
}

function whyNone(obstacle: Obstacle): string {
  switch (obstacle) {
    case 'build':
      return t('通知尚未配置：这个版本的应用没有接入推送服务。');
    case 'phone':
      return t('通知尚未配置：这部手机的推送服务无法使用。');
    case 'site':
      return t('通知尚未配置：站点还没有登记这部手机，联网后会自动重试。');
  }
}

const styles = StyleSheet.create({
  note: { paddingHorizontal: space.gutter, paddingVertical: space.l },
  blocked: { alignItems: 'flex-start', gap: space.m, paddingHorizontal: space.gutter, paddingVertical: space.l },
});
