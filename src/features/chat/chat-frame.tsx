import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { usePillFloor } from '@/core/busy/pill-room';
import { OfflineBanner } from '@/core/socket/offline-banner';
import { t } from '@/i18n/locale';
import { KeyboardAvoidingView } from '@/platform/keyboard';
import { color, radius, Screen, space, Text, useBottomGap } from '@/ui';

type ChatFrameProps = {
  children: ReactNode;
  /** What goes on in the conversation besides what is written. */
  banner?: ReactNode;
  /** Where one writes; stays above the keyboard. */
  bottom: ReactNode;
};

export function ChatFrame({ children, banner, bottom }: ChatFrameProps) {
  const paddingBottom = useBottomGap(space.m);
  const onLayout = usePillFloor();
  return (
    <Screen edges={[]} background={color.chatFlowBg}>
      <OfflineBanner />
      {banner}
      <KeyboardAvoidingView behavior="padding" style={styles.fill}>
        <View style={styles.fill}>{children}</View>
        {bottom && (
          <View onLayout={onLayout} style={[styles.bottom, { paddingBottom }]}>
            {bottom}
          </View>
        )}
      </KeyboardAvoidingView>
    </Screen>
  );
}

/** Invites to the first message of a work conversation. */
export function WorkHero({ title }: { title: string }) {
  return (
    <View style={styles.hero}>
      <Text variant="label" tone="tertiary">
        {title}
      </Text>
      <Text variant="pageTitle">{t('想让 AI 员工完成什么？')}</Text>
    </View>
  );
}

/** Stands where one would write, when nobody would read it. */
export function ReadOnlyNotice({ text }: { text: string }) {
  return (
    <View aria-live="polite" style={styles.notice}>
      <Text variant="value" tone="tertiary">
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  bottom: { flexShrink: 1, gap: space.s, paddingHorizontal: space.l, paddingTop: space.s },
  hero: { flex: 1, justifyContent: 'flex-end', gap: space.s, padding: space.gutter },
  notice: {
    alignItems: 'center',
    padding: space.l,
    borderRadius: radius.card,
    borderWidth: 1,
    borderColor: color.border,
    backgroundColor: color.surface,
  },
});
