import { useQueryClient } from '@tanstack/react-query';
import { StyleSheet } from 'react-native';
import type { MeetingPrefs } from '@/contracts/preferences';
import { LoadState } from '@/core/query/load-state';
import { t } from '@/i18n/locale';
import { space, Text } from '@/ui';
import { SwitchRow } from '@/ui/form';
import { saveMeetingPrefs, useOwnSettings } from './settings.data';
import { Group } from './widgets/group';
import { SettingsPage } from './widgets/settings-page';

const PREFS: { field: keyof MeetingPrefs; title: string; description: string }[] = [
  {
    field: 'autoRecord',
    title: '现场会议自动开始录音',
    description: '你主持的现场会议开始后，打开会议页面时自动开始录音和实时转写。线上会议本来就会自动转写。',
  },
  {
    field: 'joinMuted',
    title: '加入线上会议时静音',
    description: '进入会议后麦克风先关闭，要发言时再打开。',
  },
  {
    field: 'minutesTask',
    title: '会后把纪要作为任务发给我',
    description:
      '你主持的会议：纪要草稿生成后，给你一个「确认并发布纪要」的任务。你参加的会议：纪要发布后，给你一个「阅读会议纪要」的任务。',
  },
];

export function MeetingPrefsScreen() {
  const client = useQueryClient();
  const { query, settings } = useOwnSettings();
  if (!settings) return <LoadState query={query} />;
  return (
    <SettingsPage>
      <Text variant="value" tone="secondary" style={styles.intro}>
        {t('你自己的会议默认怎么做。只影响你，不影响其他参会人。')}
      </Text>
      <Group>
        {PREFS.map(({ field, title, description }) => (
          <SwitchRow
            key={field}
            place="settings"
            label={t(title)}
            description={t(description)}
            value={settings.meetingPrefs[field]}
            onChange={(on) => void saveMeetingPrefs(client, { [field]: on })}
          />
        ))}
      </Group>
    </SettingsPage>
  );
}

const styles = StyleSheet.create({ intro: { marginHorizontal: space.gutter } });
