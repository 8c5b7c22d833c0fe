import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import {
  PROJECT_MANAGER_NAME,
  PROJECT_REVIEW_POLICY_LABELS,
  type ProjectDetail,
  ProjectReviewPolicy,
  type ProjectStatus,
} from '@/contracts/spaces';
import { useListGap } from '@/core/busy/pill-room';
import { openProjectPage } from '@/core/links/navigation';
import { useProjectMembers } from '@/features/space-kit/spaces.data';
import { dayKey, parseDayKey } from '@/features/work/days/calendar';
import { PersonPickerSheet } from '@/features/work/form/person-picker-sheet';
import { t } from '@/i18n/locale';
import { color, OptionSheet, space, Text } from '@/ui';
import { DatePicker } from '@/ui/date-time-field';
import { ChoiceField, SelectField, SwitchRow } from '@/ui/form';
import { TextDialog } from '@/ui/text-dialog';
import { asPerson } from '../members/as-person';
import { SPACE_DESCRIPTION_MAX, SPACE_NAME_MAX } from '../new-space';
import { planDay, slashDay } from '../space-days';
import { SpacePage } from '../space-page';
import { canManage } from '../space-rules';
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

type Editor = 'name' | 'description' | 'owner' | 'dateMenu' | 'date';

/** By then the menu has slid away, which would keep the system's dialog back. */
const MENU_GONE_MS = 350;

/** What a space is. */
function Facts({ detail, isAdmin }: { detail: ProjectDetail; isAdmin: boolean }) {
  const { id, name, memberCount, ownerEmployeeId } = detail;
  const description = detail.description ?? '';
  const members = useProjectMembers(id);
  const { edit } = useSpaceWrites(detail);
  const [editor, setEditor] = useState<Editor | null>(null);
  const close = () => setEditor(null);
  const opener = (next: Editor) => (isAdmin ? () => setEditor(next) : undefined);
  const day = planDay(detail.plannedEndAt);
  const owner = members.data?.find(({ employeeId }) => employeeId === ownerEmployeeId);
  const save = async (edits: Parameters<typeof edit>[0]) => {
    if (await edit(edits)) close();
  };
  return (
    <>
      <SettingsCard>
        <SelectField row="spaceSettings" label={t('空间名称')} value={name} onPress={opener('name')} />
        <SelectField
          row="spaceSettings"
          label={t('目标与范围')}
          value={description || null}
          placeholder={t('未设置')}
          onPress={opener('description')}
        />
        <SelectField
          row="spaceSettings"
          label={t('空间负责人')}
          value={owner?.name ?? detail.ownerName}
          onPress={opener('owner')}
        />
        <SelectField
          row="spaceSettings"
          label={t('空间成员')}
          value={t('{n} 人', { n: memberCount })}
          onPress={() => openProjectPage(id, 'members')}
        />
        <SelectField
          row="spaceSettings"
          label={t('计划结束日期')}
          value={slashDay(day)}
          placeholder={t('未设置')}
          onPress={opener(day ? 'dateMenu' : 'date')}
        />
      </SettingsCard>
      <TextDialog
        visible={editor === 'name'}
        title={t('修改空间名称')}
        label={t('空间名称')}
        hint={t('名称会显示在协同列表与对话页')}
        initialValue={name}
        maxLength={SPACE_NAME_MAX}
        validate={(text) => text.trim() !== '' && text.trim() !== name}
        onCancel={close}
        onSubmit={(text) => save({ name: text })}
      />
      <TextDialog
        multiline
        visible={editor === 'description'}
        title={t('目标与范围')}
        label={t('目标与范围')}
        hint={t('项目经理 AI 会在对话中据此整理简报')}
        initialValue={description}
        maxLength={SPACE_DESCRIPTION_MAX}
        validate={(text) => text.trim() !== description}
        onCancel={close}
        onSubmit={(text) => save({ description: text })}
      />
      <PersonPickerSheet
        visible={editor === 'owner'}
        onClose={close}
        title={t('空间负责人')}
        people={members.data?.map(asPerson)}
        query={members}
        selectedId={ownerEmployeeId}
        onSelect={(person) => {
          if (person.id !== ownerEmployeeId) void edit({ ownerEmployeeId: person.id });
        }}
      />
      <OptionSheet
        visible={editor === 'dateMenu'}
        // It closes after each choice, by when the date's dialog may be open.
        onClose={() => setEditor((now) => (now === 'dateMenu' ? null : now))}
        options={[
          { value: 'choose', label: t('选择日期') },
          { value: 'clear', label: t('清除日期'), destructive: true },
        ]}
        onSelect={(choice) => {
          if (choice === 'clear') void edit({ plannedEndAt: '' });
          else setTimeout(() => setEditor('date'), MENU_GONE_MS);
        }}
      />
      {editor === 'date' && (
        <DatePicker
          mode="date"
          title={t('计划结束日期')}
          value={parseDayKey(day) ?? new Date()}
          onDone={(moment) => {
            close();
            const chosen = moment && dayKey(moment);
            if (chosen && chosen !== day) void edit({ plannedEndAt: chosen });
          }}
        />
      )}
    </>
  );
}

const INSTRUCTIONS_MAX = 4000;

/** How the project manager AI works. */
function Manager({ detail }: { detail: ProjectDetail }) {
  const { manager } = detail;
  const { steer } = useSpaceWrites(detail);
  const [isInstructing, setIsInstructing] = useState(false);
  const close = () => setIsInstructing(false);
  const maySteer = canManage(detail);
  const policy = manager?.reviewPolicy ?? 'manager';
  const instructions = manager?.instructions ?? '';
  return (
    <>
      <SettingsCard
        title={t(PROJECT_MANAGER_NAME)}
        icon={<Ionicons name="sparkles-outline" size={16} color={color.brand} />}
      >
        <SwitchRow
          place="spaceSettings"
          label={t('启用')}
          description={t('由项目经理 AI 规划、分派并跟进任务')}
          value={manager?.enabled ?? false}
          disabled={!maySteer}
          onChange={(enabled) => void steer({ enabled })}
        />
        {manager?.enabled && (
          <SwitchRow
            place="spaceSettings"
            label={t('暂停')}
            description={t('不再主动行动，恢复后继续')}
            value={manager.status === 'paused'}
            disabled={!maySteer}
            onChange={(paused) => void steer({ status: paused ? 'paused' : 'active' })}
          />
        )}
        {manager?.enabled && (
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
        {manager?.enabled && (
          <SelectField
            row="spaceSettings"
            label={t('给它的要求')}
            value={instructions || null}
            placeholder={t('未设置')}
            onPress={maySteer ? () => setIsInstructing(true) : undefined}
          />
        )}
      </SettingsCard>
      <TextDialog
        multiline
        visible={isInstructing}
        title={t('给它的要求')}
        label={t('给它的要求')}
        hint={t('长期有效的工作要求，例如汇报频率、谁负责哪类事、不要做什么')}
        initialValue={instructions}
        maxLength={INSTRUCTIONS_MAX}
        validate={(text) => text.trim() !== instructions}
        onCancel={close}
        onSubmit={async (text) => {
          if (await steer({ instructions: text || null })) close();
        }}
      />
    </>
  );
}

const styles = StyleSheet.create({
  page: { gap: space.l, padding: space.gutter },
  note: { textAlign: 'center' },
});
