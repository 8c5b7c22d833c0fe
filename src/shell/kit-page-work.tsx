import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { DirectoryMember } from '@/contracts/people';
import { FormSheet } from '@/core/form/form-sheet';
import { AiProcessingCard } from '@/features/meetings/page/ai-processing-card';
import { AttendeeStack } from '@/features/meetings/page/attendee-stack';
import { BottomBar } from '@/features/meetings/page/bottom-bar';
import { FactRow, SectionTitle } from '@/features/meetings/page/card-parts';
import { useDirectoryMembers } from '@/features/people/members.data';
import { ActionRow, CardFacts, CardFrame, CardNote, CardThread, NoteChip } from '@/features/work/card/card-frame';
import { defaultWindow } from '@/features/work/days/calendar';
import { ComposeRow } from '@/features/work/form/compose-row';
import { DateField } from '@/features/work/form/date-field';
import { DurationList, MeetingTimeFields } from '@/features/work/form/meeting-time-fields';
import { MemberPicker } from '@/features/work/form/member-picker';
import { ParticipantsField } from '@/features/work/form/participants-field';
import { EMPTY_RECURRENCE, type RecurrenceDraft } from '@/features/work/repetition/recurrence';
import { RecurrenceFields } from '@/features/work/repetition/recurrence-fields';
import { formatDateTime } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';
import { Button, color, confirmAsync, Input, lengthState, ModalPage, space, Text, toast } from '@/ui';
import { Block, Card, Collapsible, DetailHead, Facts, Panel, Replies, SelectField, Timeline } from '@/ui/form';

/** What the features about work share, with the people of the site that one is signed in to. */
export function KitPageWork() {
  const { data: people = [] } = useDirectoryMembers();
  return (
    <View testID="kit-Work" style={styles.column}>
      <MeetingForm people={people} />
      <MeetingPage people={people} />
      <ObjectSheet people={people} />
      <ChatCard people={people} />
    </View>
  );
}

type PeopleProps = { people: readonly DirectoryMember[] };

const nameAt = (people: readonly DirectoryMember[], place: number): string => people[place]?.name ?? '—';

/** A form over the whole screen, with a picker in it. */
function MeetingForm({ people }: PeopleProps) {
  const [page, setPage] = useState<'form' | 'people' | 'duration' | null>(null);
  const [title, setTitle] = useState('');
  const [times, setTimes] = useState(defaultWindow);
  const [day, setDay] = useState<Date | null>(null);
  const [repetition, setRepetition] = useState<RecurrenceDraft>({ ...EMPTY_RECURRENCE, freq: 'weekly' });
  const [chosen, setChosen] = useState<string[]>([]);
  const host = people[0];
  const toggle = ({ id }: DirectoryMember) =>
    setChosen(chosen.includes(id) ? chosen.filter((one) => one !== id) : [...chosen, id]);

  if (page === 'people')
    return (
      <ModalPage
        visible
        scroll={false}
        title={t('选择参会人')}
        onClose={() => setPage('form')}
        confirmLabel={t('完成')}
        onConfirm={() => setPage('form')}
      >
        <MemberPicker selected={chosen} onToggle={toggle} lockedIds={host && [host.id]} />
      </ModalPage>
    );
  return (
    <View style={styles.padded}>
      <Button variant="secondary" label="ModalPage" onPress={() => setPage('form')} />
      <ModalPage
        visible={page === 'form'}
        title={t('新建会议')}
        onClose={() => setPage(null)}
        confirmLabel={t('保存')}
        confirmDisabled={!title.trim()}
        onConfirm={() => toast(t('操作失败'), 'error')}
      >
        <Input label={t('会议主题')} value={title} onChangeText={setTitle} {...lengthState(title, 20)} />
        <Panel>
          <DateField label={t('开始时间')} mode="datetime" value={times.start} onChange={() => {}} />
          <DateField clearable invalid={!day} label={t('截止日期')} mode="date" value={day} onChange={setDay} />
          <SelectField row="form" label={t('时长')} placeholder={t('未设置')} onPress={() => {}} />
        </Panel>
        <MeetingTimeFields {...times} onChange={setTimes} />
        <RecurrenceFields value={repetition} onChange={setRepetition} start={times.start} />
        <ParticipantsField
          hostId={host?.id ?? ''}
          hostName={nameAt(people, 0)}
          participantIds={chosen}
          nameOf={(id) => people.find((one) => one.id === id)?.name ?? ''}
          onPick={() => setPage('people')}
        />
        <DurationList minutes={50} onSelect={() => {}} />
      </ModalPage>
    </View>
  );
}

/** The panels of a page about one meeting. */
function MeetingPage({ people }: PeopleProps) {
  const icon = <Ionicons name="time-outline" size={16} color={color.textTertiary} />;
  const ask = async () => {
    const sure = await confirmAsync({
      title: t('删除'),
      message: t('操作失败'),
      confirm: t('删除'),
      destructive: true,
    });
    toast(String(sure));
  };
  return (
    <>
      <View style={styles.padded}>
        <Card style={styles.card}>
          <SectionTitle icon={icon} title={t('参会人')} right={<Text tone="brand">{t('全部')}</Text>} />
          <AttendeeStack people={people} total={people.length} />
          <FactRow icon={icon} label={t('开始时间')} value={formatDateTime(defaultWindow().start)} />
          <FactRow label={t('会议链接')} value="https://meet.example.com/room/weekly-product-review" onPress={ask} />
          <FactRow label={t('会议说明')} value={t('该页面暂不支持在手机上查看，请在网页端打开')} />
        </Card>
        <AiProcessingCard step={t('加载中…')} />
      </View>
      <BottomBar
        actions={[
          { label: t('删除'), variant: 'danger', onPress: () => void ask() },
          false,
          { label: t('保存'), onPress: () => void ask() },
        ]}
      />
    </>
  );
}

/** What a sheet about one object is made of. */
function ObjectSheet({ people }: PeopleProps) {
  const [open, setOpen] = useState(false);
  const now = formatDateTime(new Date());
  return (
    <View style={styles.padded}>
      <DetailHead
        eyebrow={t('任务')}
        title={t('新建任务')}
        pills={[{ key: 'state', label: t('进行中'), tone: 'progress' }]}
        meta={now}
      />
      <Facts
        items={[
          { key: 'who', label: t('负责人'), value: nameAt(people, 1) },
          { key: 'until', label: t('截止时间'), value: now },
        ]}
      />
      <Collapsible framed title={t('说明')} empty={t('暂无任务')}>
        {t('该页面暂不支持在手机上查看，请在网页端打开')}
      </Collapsible>
      <Collapsible framed title={t('文件')} empty={t('暂无任务')}>
        {null}
      </Collapsible>
      <Block title={t('成员')} right={<Text tone="tertiary">2</Text>}>
        <Timeline
          items={[
            { key: 'a', text: nameAt(people, 1), meta: now, state: 'done' },
            { key: 'b', text: nameAt(people, 2), meta: now, note: t('操作失败'), state: 'rejected' },
            { key: 'c', text: nameAt(people, 3), state: 'waiting' },
            { key: 'd', text: nameAt(people, 4) },
          ]}
        />
      </Block>
      <Block>
        <Replies empty="" items={[{ key: 'a', name: nameAt(people, 2), meta: now, text: t('加载失败，请稍后重试') }]} />
        <ComposeRow place="kit" placeholder={t('说明')} onSend={async (text) => ({ text })} />
      </Block>
      <Button variant="secondary" label="Failure" onPress={() => setOpen(true)} />
      <FormSheet
        visible={open}
        onClose={() => setOpen(false)}
        title={t('编辑任务')}
        failed={t('保存失败')}
        submit={{ label: t('保存'), onPress: () => Promise.reject(new Error()) }}
      >
        <Input label={t('标题')} />
      </FormSheet>
    </View>
  );
}

function ChatCard({ people }: PeopleProps) {
  const fields = [
    { key: 'title', label: t('标题'), value: t('新建任务') },
    { key: 'who', label: t('负责人'), value: nameAt(people, 1) },
  ];
  return (
    <View style={styles.padded}>
      <CardFrame
        typeLabel={t('任务')}
        status={t('待确认')}
        title={t('新建任务')}
        actions={
          <ActionRow>
            <Button compact label={t('确认')} />
            <Button compact variant="secondary" label={t('取消')} />
            <NoteChip>{t('待确认')}</NoteChip>
          </ActionRow>
        }
      >
        <CardFacts fields={fields} />
        <CardNote>{t('确认后才会真正创建。')}</CardNote>
      </CardFrame>
      <CardFrame muted typeLabel={t('会议')} status={t('已取消')} title={t('新建会议')}>
        <CardThread title={t('说明')} items={[{ key: 'a', meta: nameAt(people, 2), text: t('操作失败') }]} />
      </CardFrame>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: space.xxl, paddingTop: space.xxl },
  padded: { gap: space.l, paddingHorizontal: space.gutter },
  card: { gap: space.m, padding: space.l },
});
