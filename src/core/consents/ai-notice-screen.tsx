import type Ionicons from '@expo/vector-icons/Ionicons';
import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import { type ComponentProps, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { usePillFloor } from '@/core/busy/pill-room';
import { openLegalDoc } from '@/core/legal/legal-docs';
import { confirmSignOut } from '@/core/session/confirm-leaving';
import { signOut, useSession } from '@/core/session/session';
import { t } from '@/i18n/locale';
import { ActionPage, Button, color, IconBadge, Loading, radius, space, Text, TextLink } from '@/ui';
import { recordConsent, useConsentsCompared } from './consent-sync';
import { setConsent } from './consents';

type Point = { icon: ComponentProps<typeof Ionicons>['name']; title: string; body: string };

const POINTS: Point[] = [
  {
    icon: 'chatbubble-ellipses-outline',
    title: '消息和文件',
    body: '你发给助理和数字员工的消息、你上传的文件，会发送给第三方 AI 模型服务，用来理解你的问题并生成回复、纪要和草稿。',
  },
  {
    icon: 'mic-outline',
    title: '语音',
    body: '你使用语音输入或会议录音时，音频会发送给第三方语音识别服务转写成文字。',
  },
  {
    icon: 'document-text-outline',
    title: '只用于提供服务',
    body: '这些服务商只为完成当次请求处理数据，不会用你的数据训练模型。',
  },
];

const COMPARE_WAIT_MS = 3000;

/** Asked once of each employee; storing the consent is what opens the app. */
export function AiNoticeScreen() {
  const { data: session } = useSession();
  const isCompared = useConsentsCompared(session?.employeeId);
  const [isLate, setIsLate] = useState(false);

  useEffect(() => {
    const timer = setTimeout(() => setIsLate(true), COMPARE_WAIT_MS);
    return () => clearTimeout(timer);
  }, []);

  // Whoever agreed on another device passes by without having seen the notice.
  return isCompared || isLate ? <Notice employeeId={session?.employeeId} /> : <Loading />;
}

function Notice({ employeeId }: { employeeId?: string }) {
  const onActionsLayout = usePillFloor();
  const [accepting, setAccepting] = useState(false);

  const accept = async () => {
    setAccepting(true);
    await setConsent('ai_services', true, { employeeId });
    void recordConsent('ai_services', true);
  };

  return (
    <ActionPage
      onActionsLayout={onActionsLayout}
      contentStyle={styles.content}
      actions={
        <>
          <Button label={t('同意并继续')} loading={accepting} onPress={accept} />
          <Button variant="text" label={t('不同意')} disabled={accepting} onPress={() => void decline()} />
        </>
      }
    >
      <View style={styles.badge}>
        <MaterialCommunityIcons name="robot-outline" size={28} color={color.textInverse} />
      </View>
      <Text variant="pageTitle" role="heading">
        {t('AI 服务说明')}
      </Text>
      <Text tone="secondary">
        {t('Velmora 的助理和 AI 功能由第三方 AI 服务提供。开始使用前，请了解哪些内容会交给它们处理。')}
      </Text>
      <View style={styles.card}>
        {POINTS.map((point) => (
          <PointRow key={point.title} {...point} />
        ))}
      </View>
      <TextLink
        label={t('查看完整的 AI 服务说明')}
        onPress={() => void openLegalDoc('ai-services').catch(() => {})}
        style={styles.link}
      />
      <Text variant="label" tone="tertiary">
        {t('你可以随时在「我的 › 隐私与政策」中查看本说明或撤回同意。')}
      </Text>
    </ActionPage>
  );
}

function PointRow({ icon, title, body }: Point) {
  return (
    <View style={styles.point}>
      <IconBadge name={icon} size={36} iconSize={20} />
      <View style={styles.pointText}>
        <Text variant="bodyStrong">{t(title)}</Text>
        <Text variant="value" tone="secondary">
          {t(body)}
        </Text>
      </View>
    </View>
  );
}

async function decline() {
  const isSure = await confirmSignOut(t('不同意 AI 服务说明将无法继续使用本应用。你可以退出登录，之后随时回来同意。'));
  if (isSure) await signOut({ callServer: true });
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: space.gutter, paddingVertical: space.xxl, gap: space.xl },
  badge: {
    width: 56,
    height: 56,
    borderRadius: 28,
    backgroundColor: color.brand,
    alignItems: 'center',
    justifyContent: 'center',
  },
  card: { backgroundColor: color.bg, borderRadius: radius.card, padding: space.xl, gap: space.xl },
  point: { flexDirection: 'row', gap: space.l },
  pointText: { flex: 1, gap: space.xxs },
  link: { paddingVertical: space.s },
});
