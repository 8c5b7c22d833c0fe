import { StyleSheet, View } from 'react-native';
import type { ProjectDetail } from '@/contracts/spaces';
import { tellManager, turnSpace, useWriteToSpace } from '@/features/space-kit/spaces.data';
import { t } from '@/i18n/locale';
import { Button, color, radius, space, Text } from '@/ui';
import { canManage, type ManagerState, readOnlyBanner } from '../space-rules';

type BannerProps = {
  text: string;
  action?: { label: string; onPress: () => void };
  /** Tells of a rest, not of something to do. */
  muted?: boolean;
};

function Banner({ text, action, muted = false }: BannerProps) {
  return (
    <View aria-live="polite" style={[styles.banner, muted && styles.muted]}>
      <Text variant="label" tone={muted ? 'secondary' : 'accent'} style={styles.text}>
        {text}
      </Text>
      {action && <Button compact label={action.label} onPress={action.onPress} />}
    </View>
  );
}

/** Why a space is quiet, and what would change that. */
export function SpaceBanner({ detail, state }: { detail: ProjectDetail; state: ManagerState }) {
  const writeToSpace = useWriteToSpace(detail.id);
  const readOnly = readOnlyBanner(detail.status);
  if (readOnly) {
    const restore = () => void writeToSpace(turnSpace(detail.id, 'active'), { done: t('空间已恢复') });
    const action = detail.myRole === 'admin' ? { label: t('恢复为进行中'), onPress: restore } : undefined;
    return <Banner muted text={readOnly} action={action} />;
  }
  if (state === 'off') {
    const enable = () =>
      void writeToSpace(tellManager(detail.id, { enabled: true }), { done: t('项目经理 AI 已启用') });
    return (
      <Banner
        text={t('启用后，项目经理 AI 会和你一起明确目标、拆解任务，并派给成员或数字员工。')}
        action={canManage(detail) ? { label: t('启用'), onPress: enable } : undefined}
      />
    );
  }
  return state === 'paused' ? <Banner muted text={t('项目经理 AI 已暂停，不会主动行动；在设置里可以恢复。')} /> : null;
}

const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.l,
    marginHorizontal: space.gutter,
    marginBottom: space.m,
    padding: space.l,
    borderRadius: radius.control,
    backgroundColor: color.accentSurfaceMuted,
  },
  muted: { backgroundColor: color.bgMuted },
  text: { flex: 1 },
});
