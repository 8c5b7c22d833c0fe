import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import { type ComponentProps, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { LEGAL_TITLES, type LegalDoc } from '@/core/account/addresses';
import { isMeetingCallActive } from '@/core/busy/meeting-call';
import { isRecordingActive } from '@/core/busy/meeting-recording';
import { isPhoneCallActive } from '@/core/busy/phone-call';
import { recordConsent } from '@/core/consents/consent-sync';
import { acceptedVersion, setConsent, useConsents } from '@/core/consents/consents';
import { openLegalDoc } from '@/core/legal/legal-docs';
import { lossesNow } from '@/core/session/confirm-leaving';
import { useSession } from '@/core/session/session';
import { t } from '@/i18n/locale';
import { Button, color, confirmAsync, ListRow, space } from '@/ui';
import { Group } from './widgets/group';
import { SettingsPage } from './widgets/settings-page';

const DOCS: [LegalDoc, ComponentProps<typeof MaterialCommunityIcons>['name']][] = [
  ['terms', 'file-document-outline'],
  ['privacy', 'shield-check-outline'],
  ['collection-statement', 'clipboard-list-outline'],
  ['ai-services', 'robot-outline'],
];

export function LegalScreen() {
  return (
    <SettingsPage>
      <Group>
        {DOCS.map(([doc, icon]) => (
          <ListRow
            key={doc}
            title={t(LEGAL_TITLES[doc])}
            titleLines={3}
            leading={<MaterialCommunityIcons name={icon} size={22} color={color.textSecondary} />}
            onPress={() => void openLegalDoc(doc).catch(() => {})}
          />
        ))}
      </Group>
      <AiConsent />
    </SettingsPage>
  );
}

/** Whether the phone listens for the site. */
const isHeard = () => isPhoneCallActive() || isMeetingCallActive() || isRecordingActive();

/** What was agreed to, and the way to take it back: the app then shows nothing but the notice. */
function AiConsent() {
  const { data: session } = useSession();
  const { aiServices } = useConsents(session?.employeeId);
  const [withdrawing, setWithdrawing] = useState(false);

  const withdraw = async () => {
    const isSure = await confirmAsync({
      title: t('撤回 AI 服务同意'),
      message: [
        ...(isHeard() ? [t('正在进行的通话、会议或录音会立即结束。')] : []),
        ...lossesNow(),
        t('撤回后，在你重新同意之前将无法继续使用本应用。确定撤回吗？'),
      ].join('\n'),
      confirm: t('撤回'),
      destructive: true,
    });
    if (!isSure) return;
    setWithdrawing(true);
    void setConsent('ai_services', false);
    void recordConsent('ai_services', false);
  };

  const version = aiServices ? acceptedVersion('ai_services') : null;
  const description = version
    ? t('你已同意由第三方 AI 服务处理你发送的消息、文件和语音（{version} 版）。', { version })
    : t('你尚未同意 AI 服务说明。');
  return (
    <Group title={t('AI 服务同意')} description={description}>
      <View style={styles.action}>
        <Button
          variant="danger"
          label={t('撤回 AI 服务同意')}
          disabled={!version}
          loading={withdrawing}
          onPress={() => void withdraw()}
        />
      </View>
    </Group>
  );
}

const styles = StyleSheet.create({
  action: { paddingHorizontal: space.gutter, paddingTop: space.m, paddingBottom: space.gutter },
});
