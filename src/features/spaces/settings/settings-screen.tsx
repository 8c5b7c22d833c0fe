import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import {
  PROJECT_MANAGER_NAME,
  PROJECT_REVIEW_POLICY_LABELS,
  type ProjectDetail,
  ProjectReviewPolicy,
  type ProjectStatus,
  SPACE_LIMITS,
} from '@/contracts/spaces';
import { useListGap } from '@/core/busy/pill-room';
import { openProjectPage } from '@/core/links/navigation';
import { PersonField } from '@/features/work/form/person-field';
import { t } from '@/i18n/locale';
import { color, space, Text, useWindowOnScreen } from '@/ui';
import { ChoiceField, SelectField, SwitchRow } from '@/ui/form';
import { usePickableMembers } from '../members/pickable-members.data';
import { planDay } from '../space-days';
import { SpacePage } from '../space-page';
import { canManage } from '../space-rules';
import { DaySetting, TextSetting } from './setting-fields';
import { SettingsCard } from './settings-card';
import { STATUS_CHANGES, useSpaceWrites } from './space-writes.data';

export const SpaceSettingsScreen = ({ id }: { id: string }) => (
  <SpacePage id={id}>{(detail) => <SpaceSettings detail={detail} />}</SpacePage>
);

const TURNS: Record<ProjectStatus, ProjectStatus[]> = {
  active: ['archived', 'closed', 'trashed'],
  archived: ['active', 'trashed'],
  closed: ['active', 'trashed'],
  trashed: ['active'],
};

function SpaceSettings({ detail }: { detail: ProjectDetail }) {
  const { turn } = useSpaceWrites(detail);
  const bottom = useListGap();
  const isAdmin = detail.myRole === 'admin';
  return (
    <ScrollView contentContainerStyle={[styles.page, { paddingBottom: bottom }]}>
      <Facts detail={detail} isAdmin={isAdmin} />
      <Manager detail={detail} />
      {isAdmin ? (
        <SettingsCard>
          {TURNS[detail.status].map((status) => (
            <SelectField
              row="spaceSettings"
              key={status}
              label={t(STATUS_CHANGES[status].label)}
              danger={status === 'trashed'}
              onPress={() => void turn(status)}
            />
          ))}
        </SettingsCard>
      ) : (
        <Text variant="label" tone="tertiary" style={styles.note}>
          {t('仅管理员可修改空间设置')}
        </Text>
      )}
    </ScrollView>
  );
}

/** What a space is. */
function Facts({ detail, isAdmin }: { detail: ProjectDetail; isAdmin: boolean }) {
  const { id, name, description, memberCount, ownerEmployeeId, ownerName } = detail;
  const { people, query } = usePickableMembers(id);
  const { edit, rewrite } = useSpaceWrites(detail);
  return (
    <SettingsCard>
      <TextSetting
        required
        place={`projects/${id}/name`}
        title={t('修改空间名称')}
        label={t('空间名称')}
        hint={t('名称会显示在协同列表与对话页')}
        value={name}
        maxLength={SPACE_LIMITS.name}
        disabled={!isAdmin}
        onSave={(text, known) => rewrite('name', text, known)}
      />
      <TextSetting
        place={`projects/${id}/description`}
        label={t('目标与范围')}
        hint={t('项目经理 AI 会在对话中据此整理简报')}
        value={description ?? ''}
        maxLength={SPACE_LIMITS.description}
        disabled={!isAdmin}
        onSave={(text, known) => rewrite('description', text, known)}
      />
      <PersonField
        row="spaceSettings"
        label={t('空间负责人')}
        shown={ownerName}
        people={people}
        query={query}
        selectedId={ownerEmployeeId}
        disabled={!isAdmin}
        onSelect={(person) => {
          if (person.id !== ownerEmployeeId) void edit({ ownerEmployeeId: person.id });
        }}
      />
      <SelectField
        row="spaceSettings"
        label={t('空间成员')}
        value={t('{n} 人', { n: memberCount })}
        onPress={() => openProjectPage(id, 'members')}
      />
      <DaySetting
        label={t('计划结束日期')}
        value={planDay(detail.plannedEndAt)}
        disabled={!isAdmin}
        onSave={(plannedEndAt) => void edit({ plannedEndAt })}
      />
    </SettingsCard>
  );
}

/** How the project manager AI works. */
function Manager({ detail }: { detail: ProjectDetail }) {
  const { manager, steer, instruct } = useSpaceWrites(detail);
  const maySteer = canManage(detail);
  const policy = manager.reviewPolicy ?? 'manager';
  const isOn = manager.enabled ?? false;
  const isSetUp = detail.manager !== null;
  // Somebody may be writing what it is to do as it is switched off elsewhere.
  const isInUse = useWindowOnScreen();
  const [isOffered, setIsOffered] = useState(isOn);
  if (!isInUse && isOffered !== isOn) setIsOffered(isOn);
  return (
    <SettingsCard
      title={t(PROJECT_MANAGER_NAME)}
      icon={<Ionicons name="sparkles-outline" size={16} color={color.brand} />}
    >
      <SwitchRow
        place="spaceSettings"
        label={t('启用')}
        description={t('由项目经理 AI 规划、分派并跟进任务')}
        value={isOn}
        disabled={!maySteer}
        onChange={(enabled) => void steer({ enabled })}
      />
      {isSetUp && isOffered && (
        <SwitchRow
          place="spaceSettings"
          label={t('暂停')}
          description={t('不再主动行动，恢复后继续')}
          value={manager.status === 'paused'}
          disabled={!maySteer}
          onChange={(paused) => void steer({ status: paused ? 'paused' : 'active' })}
        />
      )}
      {isSetUp && isOffered && (
        <ChoiceField
          row="spaceSettings"
          label={t('AI 任务验收')}
          options={ProjectReviewPolicy.options.map((value) => ({
            value,
            label: t(PROJECT_REVIEW_POLICY_LABELS[value]),
          }))}
          value={policy}
          disabled={!maySteer}
          onChange={(reviewPolicy) => {
            if (reviewPolicy !== policy) void steer({ reviewPolicy });
          }}
        />
      )}
      {isSetUp && isOffered && (
        <TextSetting
          place={`projects/${detail.id}/instructions`}
          label={t('给它的要求')}
          hint={t('长期有效的工作要求，例如汇报频率、谁负责哪类事、不要做什么')}
          value={manager.instructions ?? ''}
          maxLength={SPACE_LIMITS.instructions}
          disabled={!maySteer}
          onSave={instruct}
        />
      )}
    </SettingsCard>
  );
}

const styles = StyleSheet.create({
  page: { gap: space.l, padding: space.gutter },
  note: { textAlign: 'center' },
});
