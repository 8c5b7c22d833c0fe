import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { LEGAL_TITLES, type LegalDoc } from '@/core/account/addresses';
import { openLegalDoc } from '@/core/legal/legal-docs';
import { t } from '@/i18n/locale';
import { ActionPage, BrandMark, Button, color, radius, space, Text, TextLink } from '@/ui';
import { setConsent } from './consents';

const SECTIONS = [
  {
    title: '我们收集的信息',
    body: '账号信息（姓名、企业邮箱、手机号、部门与职位，由你的企业管理员开通）；你在应用中产生的对话、文件、日程、任务和会议内容；你使用语音输入或会议录音时的音频；设备信息与推送标识。',
  },
  {
    title: '用途',
    body: '提供对话、日程、任务和会议等功能；由 AI 助理回答问题、转写语音和生成纪要；登录安全、消息通知与故障排查。我们不会使用你的数据训练模型。',
  },
  {
    title: '接收方',
    body: '你所在的企业（数据的控制者）及其管理员；为提供服务而处理数据的服务商，包括云服务、推送服务，以及模型和语音识别等第三方 AI 服务。',
  },
  {
    title: '你的权利',
    body: '你可以在「我的」中查看和更正个人信息、管理助理的记忆，也可以通过企业管理员或「帮助与支持」联系我们，查阅或更正你的个人信息。',
  },
];

const DOCS: LegalDoc[] = ['collection-statement', 'privacy', 'terms'];

/** The first screen of all. Accepting is the only way past it; the gates then move on by themselves. */
export function PrivacyStatementScreen() {
  const [declined, setDeclined] = useState(false);
  return declined ? (
    <Declined onReadAgain={() => setDeclined(false)} />
  ) : (
    <Statement onDecline={() => setDeclined(true)} />
  );
}

function Brand() {
  return (
    <View style={styles.brand}>
      <BrandMark />
      <Text variant="bodyStrong">
        {t('高效协作')}
        <Text variant="bodyStrong" tone="brand">
          {' · CALM DESK.'}
        </Text>
      </Text>
    </View>
  );
}

function Statement({ onDecline }: { onDecline: () => void }) {
  return (
    <ActionPage
      background={color.bg}
      contentStyle={styles.page}
      actions={
        <>
          <Button label={t('同意并继续')} onPress={() => void setConsent('privacy', true)} />
          <Button variant="text" label={t('不同意')} onPress={onDecline} />
        </>
      }
    >
      <Brand />
      <View style={styles.card}>
        <View style={styles.section}>
          <Text variant="dialogTitle" role="heading">
            {t('个人信息收集声明')}
          </Text>
          <Text tone="secondary">
            {t('欢迎使用 Velmora。开始使用前，请阅读以下说明，了解我们如何收集和使用你的个人信息。')}
          </Text>
        </View>
        {SECTIONS.map(({ title, body }) => (
          <View key={title} style={styles.section}>
            <Text variant="bodyStrong">{t(title)}</Text>
            <Text tone="secondary">{t(body)}</Text>
          </View>
        ))}
        <View>
          <Text tone="secondary">{t('完整内容请阅读：')}</Text>
          {DOCS.map((doc) => (
            <TextLink
              key={doc}
              variant="body"
              label={t('《{title}》', { title: t(LEGAL_TITLES[doc]) })}
              style={styles.link}
              onPress={() => readDoc(doc)}
            />
          ))}
        </View>
      </View>
    </ActionPage>
  );
}

const readDoc = (doc: LegalDoc) => void openLegalDoc(doc).catch(() => {});

function Declined({ onReadAgain }: { onReadAgain: () => void }) {
  return (
    <ActionPage background={color.bg} contentStyle={styles.page}>
      <Brand />
      <View style={styles.declined}>
        <Text variant="dialogTitle" role="heading" style={styles.centred}>
          {t('需要你的同意')}
        </Text>
        <Text tone="secondary" style={styles.centred}>
          {t(
            'Velmora 需要按个人信息收集声明处理你的个人信息才能提供服务。不同意则无法使用本应用；你可以随时重新阅读并同意。',
          )}
        </Text>
        <Button label={t('重新阅读')} onPress={onReadAgain} style={styles.readAgain} />
      </View>
    </ActionPage>
  );
}

const styles = StyleSheet.create({
  page: { paddingHorizontal: space.gutter, paddingBottom: space.xl },
  brand: { alignItems: 'center', gap: space.l, paddingVertical: space.xxl },
  card: { backgroundColor: color.surface, borderRadius: radius.card, padding: space.xl, gap: space.xl },
  section: { gap: space.xs },
  link: { paddingVertical: space.s },
  declined: { flex: 1, justifyContent: 'center', paddingHorizontal: space.m, gap: space.l },
  centred: { textAlign: 'center' },
  readAgain: { marginTop: space.m },
});
