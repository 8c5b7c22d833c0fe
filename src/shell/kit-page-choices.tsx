import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { t } from '@/i18n/locale';
import { ChoicePanel, space } from '@/ui';
import {
  Card,
  CheckList,
  ChipToggle,
  ChoiceField,
  ChoiceList,
  FilterChip,
  Panel,
  Segmented,
  SelectField,
  SwitchRow,
  TabsBar,
} from '@/ui/form';

const WEEKDAYS = ['周一', '周二', '周三', '周四', '周五'];
const LOOKS = ['pill', 'chips', 'wide', 'tabs', 'boxes'] as const;
const PLACES = ['form', 'settings', 'spaceSettings'] as const;

/** Every way to choose. */
export function KitPageChoices() {
  const [value, setValue] = useState('high');
  const choice = {
    options: [
      { value: 'high', label: t('高') },
      { value: 'medium', label: t('中') },
      { value: 'low', label: t('低') },
    ],
    value,
    onChange: setValue,
  };
  return (
    <View testID="kit-Choices" style={styles.column}>
      <Tabs />
      <View style={styles.padded}>
        <Segmented compact label={t('优先级')} {...choice} />
        {LOOKS.map((look) => (
          <Segmented key={look} look={look} {...choice} />
        ))}
        <FilterChip label={t('优先级')} all={t('全部')} {...choice} />
        <Card style={styles.card}>
          <ChoiceField label={t('优先级')} {...choice} />
          <ChoiceList {...choice} />
          <Weekdays />
        </Card>
        <CheckList options={choice.options} chosen={[value]} onPress={setValue} />
        {PLACES.map((place) => (
          <Panel key={place} padded={place === 'form'}>
            <ChoiceField row={place} label={t('优先级')} {...choice} />
            <SelectField row={place} label={t('负责人')} placeholder={t('请选择')} onPress={() => {}} />
            <SwitchRow
              place={place}
              label={t('通知')}
              description={t('跟随系统')}
              value={value === 'high'}
              onChange={(on) => setValue(on ? 'high' : 'low')}
            />
            <SwitchRow disabled place={place} label={t('重复')} value={false} onChange={() => {}} />
          </Panel>
        ))}
        <View style={styles.panel}>
          <ChoicePanel
            label={t('新建')}
            choices={[
              { icon: <Ionicons name="calendar-outline" size={22} />, label: t('新建日程'), onPress: () => {} },
              { icon: <Ionicons name="people-outline" size={22} />, label: t('新建会议'), onPress: () => {} },
            ]}
          />
        </View>
      </View>
    </View>
  );
}

/** More than fit, and few. */
function Tabs() {
  const tabs = [
    { value: 'tasks', label: t('任务') },
    { value: 'meetings', label: t('会议'), dot: true },
    { value: 'schedule', label: t('日程') },
    { value: 'files', label: t('文件') },
    { value: 'members', label: t('成员') },
    { value: 'settings', label: t('个人设置') },
  ];
  const [tab, setTab] = useState('tasks');
  return (
    <>
      <TabsBar options={tabs} value={tab} onChange={setTab} />
      <TabsBar options={tabs.slice(0, 3)} value={tab} onChange={setTab} />
    </>
  );
}

function Weekdays() {
  const [days, setDays] = useState(['周一', '周三']);
  const toggle = (weekday: string) =>
    setDays(days.includes(weekday) ? days.filter((one) => one !== weekday) : [...days, weekday]);
  return (
    <View style={styles.wrap}>
      {WEEKDAYS.map((weekday) => (
        <ChipToggle key={weekday} label={t(weekday)} active={days.includes(weekday)} onPress={() => toggle(weekday)} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: space.l, paddingTop: space.l },
  padded: { paddingHorizontal: space.gutter, gap: space.l },
  card: { gap: space.xl },
  wrap: { flexDirection: 'row', flexWrap: 'wrap', gap: space.m },
  panel: { height: 152 },
});
