import { useQueryClient } from '@tanstack/react-query';
import { StyleSheet } from 'react-native';
import type { KeptReminderPrefs } from '@/contracts/settings';
import { LoadState } from '@/core/query/load-state';
import { useEnterpriseApps } from '@/features/apps/apps.data';
import { t, tText } from '@/i18n/locale';
import { space, Text } from '@/ui';
import { ChoiceField, SwitchRow } from '@/ui/form';
import { saveAppNotifications, saveReminderPrefs, useOwnSettings, useSkillPolicy } from '../settings.data';
import { Group } from '../widgets/group';
import { SettingsPage } from '../widgets/settings-page';
import { appNotificationsOn, appsWithScope } from './preference-choices';
import { type ChosenPref, choiceOf, prefsInForce } from './reminder-choices';
import { SystemNotifications } from './system-notifications';

type PrefsProps = { prefs: KeptReminderPrefs; onChange: (patch: KeptReminderPrefs) => void };

export function ReminderPrefsScreen() {
  const client = useQueryClient();
  const { query, settings } = useOwnSettings();
  if (!settings) return <LoadState query={query} />;
  const props: PrefsProps = {
    prefs: prefsInForce(settings.reminderPrefs),
    onChange: (patch) => void saveReminderPrefs(client, patch),
  };
  return (
    <SettingsPage>
      <Text variant="value" tone="secondary" aria-live="polite" style={styles.intro}>
        {t('修改后会立即保存为你的默认提醒配置。')}
      </Text>
      <SystemNotifications />
      <WorkReminders {...props} />
      <FromApps {...props} />
      <SkillSuggestions {...props} />
    </SettingsPage>
  );
}

function WorkReminders({ prefs, onChange }: PrefsProps) {
  const row = (field: ChosenPref) => {
    const { label, options, value: shown } = choiceOf(prefs, field);
    return (
      <ChoiceField
        key={field}
        row="settings"
        label={label}
        options={options}
        value={prefs[field]}
        shown={shown}
        onChange={(value) => onChange({ [field]: value })}
      />
    );
  };
  return (
    <>
      <Group title={t('日程')}>{row('scheduleDefault')}</Group>
      <Group title={t('会议')}>{row('meetingDefault')}</Group>
      <Group title={t('任务')} description={<WhoIsReminded />}>
        {row('taskBeforeDue')}
        {row('taskAfterOverdue')}
        {prefs.taskAfterOverdue !== 'off' && row('taskAfterOverdueTime')}
      </Group>
      <Group title={t('汇报')} description={t('是否需要提交汇报由企业的汇报策略决定，这里只设置何时提醒你。')}>
        {row('dailyReport')}
        {row('weeklyReport')}
        {row('monthlyReport')}
      </Group>
    </>
  );
}

const WhoIsReminded = () => (
  <>
    {t('计划结束前与逾期后提醒只发送负责人；从计划结束日的')}
    <Text variant="label" tone="secondary" style={styles.stressed}>
      {t('次日')}
    </Text>
    {t('起可收到逾期提醒。发起人请通过回执和「我发起」跟踪。业务回执不受此配置影响。')}
  </>
);

/** What the enterprise's own apps may bring, as far as the site offers to choose. */
function FromApps({ prefs, onChange }: PrefsProps) {
  const client = useQueryClient();
  const { appNotifications, appTaskCards } = prefs;
  const { data: apps } = useEnterpriseApps(appNotifications !== undefined || appTaskCards !== undefined);
  const notifying = appNotifications ? appsWithScope(apps, 'notifications:publish') : [];
  const publishing = appTaskCards !== undefined ? appsWithScope(apps, 'tasks:publish') : [];
  return (
    <>
      {notifying.length > 0 && (
        <Group
          title={t('应用通知')}
          description={t('这些应用会把自己的通知同步到你的提醒中心，点开直达应用里的页面。关闭后只在应用内查看。')}
        >
          {notifying.map(({ key, name }) => (
            <SwitchRow
              key={key}
              place="settings"
              label={tText(name)}
              value={appNotificationsOn(prefs, key)}
              onChange={(on) => void saveAppNotifications(client, key, on)}
            />
          ))}
        </Group>
      )}
      {publishing.length > 0 && (
        <Group title={t('应用待办')}>
          <SwitchRow
            place="settings"
            label={t('新指派的应用待办进入我的助理')}
            description={publishing.map(({ name }) => tText(name)).join(t('、'))}
            value={appTaskCards !== false}
            onChange={(on) => onChange({ appTaskCards: on })}
          />
        </Group>
      )}
    </>
  );
}

function SkillSuggestions({ prefs: { skillSuggestions }, onChange }: PrefsProps) {
  const isOffered = skillSuggestions !== undefined;
  const { data: policy } = useSkillPolicy(isOffered);
  if (!isOffered || (policy && policy.personalSkills !== 'allow')) return null;
  return (
    <Group title={t('技能')}>
      <SwitchRow
        place="settings"
        label={t('技能建议')}
        description={t('助理发现你反复委派同类工作时，建议做成技能')}
        value={skillSuggestions}
        onChange={(on) => onChange({ skillSuggestions: on })}
      />
    </Group>
  );
}

const styles = StyleSheet.create({
  intro: { marginHorizontal: space.gutter },
  stressed: { fontWeight: '600' },
});
