import { StyleSheet, View } from 'react-native';
import { disablePush, enablePush, usePushState } from '@/core/push/push-state';
import { useOnePress } from '@/core/write/use-one-press';
import { t } from '@/i18n/locale';
import { openSystemSettings } from '@/platform/browser';
import { Button, space, Text, toast } from '@/ui';
import { SwitchRow } from '@/ui/form';
import { Group } from '../widgets/group';

/** Whether this device shows notifications. The site keeps nothing of it. */
export function SystemNotifications() {
  const push = usePushState();
  const { busy, press } = useOnePress();
  const isBlocked = push?.permission === 'denied' && !push.canAskAgain;

  const change = async (on: boolean) => {
    try {
      const { enabled } = await (on ? enablePush() : disablePush());
      if (!on) toast(t('通知已关闭'), 'success');
      else if (enabled) toast(t('通知已开启'), 'success');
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
        disabled={!push || busy}
        onChange={(on) => void press(() => change(on))}
      />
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

const styles = StyleSheet.create({
  blocked: { alignItems: 'flex-start', gap: space.m, paddingHorizontal: space.gutter, paddingVertical: space.l },
});
