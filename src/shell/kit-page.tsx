import Ionicons from '@expo/vector-icons/Ionicons';
import { type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { LOCALE_NAMES, setLocale, t, UI_LOCALES, useLocale } from '@/i18n/locale';
import { showAlert } from '@/platform/alert';
import {
  ActionBar,
  Avatar,
  Button,
  color,
  Dot,
  Empty,
  ErrorState,
  IconButton,
  Input,
  ListRow,
  Loading,
  OptionSheet,
  PageHeader,
  Pill,
  radius,
  Screen,
  SearchLine,
  Sheet,
  space,
  statusInk,
  Text,
  TextLink,
  toast,
  type,
} from '@/ui';
import { Segmented } from '@/ui/form';
import { KitPageChoices } from './kit-page-choices';
import { KitPageForms } from './kit-page-forms';
import { KitPageWork } from './kit-page-work';

/** Every control of the kit in every state, for the eye. Test builds show it at "/?kit". */
export function KitPage() {
  const locale = useLocale();
  return (
    <Screen edges={[]}>
      <PageHeader
        title={t('个人设置')}
        actions={
          <>
            <IconButton
              label={t('任务')}
              icon={<Ionicons name="search-outline" size={22} color={color.textPrimary} />}
            />
            <IconButton
              badge
              label={t('通知')}
              icon={<Ionicons name="notifications-outline" size={22} color={color.textPrimary} />}
            />
          </>
        }
      >
        <View style={styles.locales}>
          <Segmented
            label={t('语言')}
            options={UI_LOCALES.map((value) => ({ value, label: LOCALE_NAMES[value] }))}
            value={locale}
            onChange={setLocale}
          />
        </View>
      </PageHeader>
      <ScrollView contentContainerStyle={styles.page}>
        <Scale />
        <Buttons />
        <Fields />
        <Marks />
        <Rows />
        <KitPageChoices />
        <KitPageForms />
        <KitPageWork />
        <StateViews />
        <Overlays />
      </ScrollView>
      <ActionBar>
        <Button variant="secondary" label={t('取消')} />
        <Button label={t('保存')} />
      </ActionBar>
    </Screen>
  );
}

/** A named group of samples. */
function Group({ name, children }: { name: string; children: ReactNode }) {
  return (
    <View testID={`kit-${name}`} style={styles.group}>
      <Text variant="label" tone="tertiary">
        {name}
      </Text>
      {children}
    </View>
  );
}

function Scale() {
  return (
    <Group name="Text">
      {(Object.keys(type) as (keyof typeof type)[]).map((variant) => (
        <Text key={variant} variant={variant}>
          {t('会议')} {variant}
        </Text>
      ))}
      <View style={styles.wrap}>
        {(['primary', 'secondary', 'tertiary', 'brand', 'danger', 'success', 'warning', 'accent'] as const).map(
          (tone) => (
            <Text key={tone} tone={tone}>
              {tone}
            </Text>
          ),
        )}
      </View>
    </Group>
  );
}

function Buttons() {
  const icon = <Ionicons name="add" size={18} color={color.textInverse} />;
  return (
    <Group name="Button">
      {(['primary', 'secondary', 'danger', 'dangerSolid', 'text'] as const).map((variant) => (
        <View key={variant} style={styles.wrap}>
          <Button variant={variant} label={t('保存')} />
          <Button variant={variant} label={t('保存')} disabled />
          <Button variant={variant} label={t('保存')} loading />
          <Button variant={variant} label={t('取消')} compact />
        </View>
      ))}
      <Button icon={icon} label={t('新建任务')} />
    </Group>
  );
}

function Fields() {
  const [title, setTitle] = useState('');
  return (
    <Group name="Input">
      <Input label={t('标题')} value={title} onChangeText={setTitle} placeholder={t('标题')} hint={t('任务说明')} />
      <Input label={t('账号')} defaultValue="lin@example" error={t('操作失败')} />
      <Input label={t('说明')} defaultValue={t('加载失败，请稍后重试')} multiline />
      <SearchLine
        autoFocus={false}
        value={title}
        onChangeText={setTitle}
        placeholder={t('搜索协同空间')}
        onClose={() => setTitle('')}
      />
    </Group>
  );
}

function Marks() {
  return (
    <Group name="Avatar, Pill, Dot">
      <View style={styles.wrap}>
        <Avatar name={t('成员')} size={24} />
        <Avatar name={t('负责人')} size={32} />
        <Avatar name="wei" />
        <Avatar name="Velmora" tone="assistant" />
        <Avatar name={t('会议')} tone="work" />
        <Avatar name={t('成员')} size={64} />
      </View>
      <View style={styles.wrap}>
        <Pill tone="brand" label="brand" />
        {(Object.keys(statusInk) as (keyof typeof statusInk)[]).map((tone) => (
          <Pill key={tone} tone={tone} label={tone} />
        ))}
        <Dot />
        <Dot tone="pending" />
        <TextLink label={t('提醒偏好')} onPress={() => toast(t('已保存'), 'success')} />
      </View>
    </Group>
  );
}

function Rows() {
  const press = () => toast(t('已保存'), 'success');
  const icon = <Ionicons name="language-outline" size={22} color={color.textSecondary} />;
  return (
    <Group name="ListRow">
      <ListRow title={t('语言')} detail={t('跟随系统')} leading={icon} onPress={press} />
      <ListRow
        title="Lin Xiao"
        subtitle="lin@example.com"
        leading={<Avatar name={t('成员')} />}
        trailing={<Dot />}
        onPress={press}
      />
      <ListRow title={t('当前版本')} detail="1.0.0" />
      <ListRow title={t('退出登录')} destructive chevron={false} onPress={press} />
    </Group>
  );
}

function StateViews() {
  return (
    <Group name="Loading, Empty, ErrorState">
      <View style={styles.states}>
        <Loading label={t('加载中…')} />
      </View>
      <View style={styles.states}>
        <Empty title={t('暂无任务')} body={t('新建任务')} action={{ label: t('新建任务'), onPress: () => {} }} />
      </View>
      <View style={styles.states}>
        <ErrorState onRetry={() => {}} />
      </View>
    </Group>
  );
}

function Overlays() {
  const [open, setOpen] = useState<'sheet' | 'options' | null>(null);
  const [choice, setChoice] = useState('a');
  const close = () => setOpen(null);
  const ask = () =>
    showAlert(t('删除'), t('操作失败'), [
      { text: t('取消'), style: 'cancel' },
      { text: t('删除'), style: 'destructive', onPress: () => toast(t('操作失败'), 'error') },
    ]);
  return (
    <Group name="Sheet, toast, alert">
      <View style={styles.wrap}>
        <Button variant="secondary" label="Sheet" onPress={() => setOpen('sheet')} />
        <Button variant="secondary" label="OptionSheet" onPress={() => setOpen('options')} />
        <Button
          variant="secondary"
          label="Toast"
          onPress={() => toast(t('该页面暂不支持在手机上查看，请在网页端打开'))}
        />
        <Button variant="secondary" label="Alert" onPress={ask} />
      </View>
      <Sheet visible={open === 'sheet'} onClose={close} title={t('通知')}>
        <View style={styles.sheetBody}>
          <Text>{t('该页面暂不支持在手机上查看，请在网页端打开')}</Text>
          <Button label={t('确认')} onPress={close} />
        </View>
      </Sheet>
      <OptionSheet
        visible={open === 'options'}
        onClose={close}
        title={t('优先级')}
        value={choice}
        onSelect={setChoice}
        options={[
          { value: 'a', label: t('高') },
          { value: 'b', label: t('中') },
          { value: 'c', label: t('删除'), destructive: true },
        ]}
      />
    </Group>
  );
}

const styles = StyleSheet.create({
  locales: { paddingHorizontal: space.gutter, paddingBottom: space.m },
  page: { paddingBottom: space.xxxl },
  group: { padding: space.gutter, gap: space.l },
  wrap: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.m },
  states: { height: 180, borderRadius: radius.card, backgroundColor: color.surface },
  sheetBody: { paddingHorizontal: space.gutter, gap: space.xl },
});
