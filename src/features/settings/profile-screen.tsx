import { router } from 'expo-router';
import { Keyboard, StyleSheet, View } from 'react-native';
import type { PersonalSettings } from '@/contracts/settings';
import { StrandedText } from '@/core/form/stranded-text';
import { LoadState } from '@/core/query/load-state';
import { confirmSignOut } from '@/core/session/confirm-leaving';
import { signOut, useSession } from '@/core/session/session';
import { useOnePress } from '@/core/write/use-one-press';
import { RoundPicture } from '@/features/people/avatars/round-picture';
import { t, tText } from '@/i18n/locale';
import { Avatar, Button, type InputProps, ListRow, space, Text } from '@/ui';
import { useLanguageName } from './language.data';
import type { ProfileField } from './profile-rules';
import { useSavedField } from './saved-field.data';
import { useOwnSettings } from './settings.data';
import { Group } from './widgets/group';
import { PICTURE_SIZE, PictureButton } from './widgets/picture-button';
import { EditRow, InfoRow } from './widgets/rows';
import { SettingsPage } from './widgets/settings-page';

export function ProfileScreen() {
  const { query, settings } = useOwnSettings();
  return (
    <SettingsPage>
      {settings ? <Profile settings={settings} /> : <LoadState query={query} />}
      <SignOut />
    </SettingsPage>
  );
}

function Profile({ settings }: { settings: PersonalSettings }) {
  const { data: session } = useSession();
  const language = useLanguageName();
  const none = t('无');
  return (
    <>
      <PictureButton owner="self">
        <RoundPicture
          size={PICTURE_SIZE}
          source={{ uri: settings.avatarUrl ?? undefined }}
          fallback={<Avatar size={PICTURE_SIZE} name={settings.name} />}
        />
      </PictureButton>
      <Group>
        <SavedRow label={t('姓名')} field="name" settings={settings} autoComplete="name" />
        <SavedRow label={t('手机号')} field="phone" settings={settings} autoComplete="tel" keyboardType="phone-pad" />
        <InfoRow label={t('企业邮箱')} value={settings.email || session?.email || '—'} />
        <InfoRow label={t('角色')} value={tText(settings.roleName) || '—'} />
      </Group>
      <Group>
        <InfoRow label={t('部门')} value={settings.departmentName ?? none} />
        <InfoRow label={t('职位')} value={settings.positionName ?? none} />
        <InfoRow label={t('直属上级')} value={settings.managerName ?? none} />
        <InfoRow label={t('所属企业')} value={settings.enterpriseName || none} />
      </Group>
      <Group>
        <ListRow title={t('界面语言')} detail={language} onPress={() => router.push('/settings/language')} />
      </Group>
    </>
  );
}

type SavedRowProps = Pick<InputProps, 'autoComplete' | 'keyboardType'> & {
  label: string;
  field: ProfileField;
  settings: PersonalSettings;
};

function SavedRow({ label, field, settings, ...keyboard }: SavedRowProps) {
  const { left, ...input } = useSavedField(field, settings[field]);
  return (
    <>
      <EditRow label={label} placeholder={t('未设置')} {...keyboard} {...input} />
      <StrandedText {...left} />
    </>
  );
}

function SignOut() {
  const { busy, press } = useOnePress();
  const ask = async () => {
    // Leaves the field in use, whose text is then saved while there still is somebody to save it for.
    Keyboard.dismiss();
    const isSure = await confirmSignOut(t('退出后需要重新登录才能使用，确定退出当前账号吗？'));
    if (isSure) await press(() => signOut({ callServer: true }));
  };
  return (
    <View style={styles.signOut}>
      <Button variant="secondary" label={t('退出登录')} loading={busy} onPress={() => void ask()} />
      <Text variant="label" tone="tertiary" style={styles.note}>
        {t('账号由企业管理员开通和关闭；如需注销账号，请联系企业管理员。')}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  signOut: { marginHorizontal: space.gutter, gap: space.m },
  note: { textAlign: 'center' },
});
