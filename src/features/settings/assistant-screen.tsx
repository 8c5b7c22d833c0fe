import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import { StyleSheet, View } from 'react-native';
import type { PersonalSettings } from '@/contracts/settings';
import { StrandedText } from '@/core/form/stranded-text';
import { LoadState } from '@/core/query/load-state';
import { assistantDisplayName } from '@/features/messages/assistant-name';
import { RoundPicture } from '@/features/people/avatars/round-picture';
import { t } from '@/i18n/locale';
import { color, Input, type InputProps, space } from '@/ui';
import type { ProfileField } from './profile-rules';
import { useSavedField } from './saved-field.data';
import { useOwnSettings } from './settings.data';
import { Group } from './widgets/group';
import { PICTURE_SIZE, PictureButton } from './widgets/picture-button';
import { SettingsPage } from './widgets/settings-page';

export function AssistantScreen() {
  const { query, settings } = useOwnSettings();
  return settings ? <AssistantForm settings={settings} /> : <LoadState query={query} />;
}

function AssistantForm({ settings }: { settings: PersonalSettings }) {
  return (
    <SettingsPage>
      <PictureButton owner="assistant">
        <AssistantPicture uri={settings.assistantAvatarUrl} />
      </PictureButton>
      <Group>
        <View style={styles.fields}>
          <SavedInput label={t('助理名称')} field="assistantName" settings={settings} />
          <SavedInput
            label={t('助理称呼我')}
            placeholder={t('例如「陶总」，留空则直呼姓名')}
            field="addressUserAs"
            settings={settings}
          />
        </View>
      </Group>
    </SettingsPage>
  );
}

type SavedInputProps = Pick<InputProps, 'label' | 'placeholder'> & { field: ProfileField; settings: PersonalSettings };

function SavedInput({ field, settings, ...look }: SavedInputProps) {
  const stored = field === 'assistantName' ? assistantDisplayName(settings) : settings[field];
  const { left, ...input } = useSavedField(field, stored);
  return (
    <>
      <Input returnKeyType="done" {...look} {...input} />
      <StrandedText {...left} />
    </>
  );
}

const AssistantPicture = ({ uri }: { uri: string | null }) => (
  <RoundPicture
    size={PICTURE_SIZE}
    source={{ uri: uri ?? undefined }}
    fallback={
      <View style={styles.mark}>
        <MaterialCommunityIcons name="robot-outline" size={PICTURE_SIZE / 2} color={color.textInverse} />
      </View>
    }
  />
);

const styles = StyleSheet.create({
  fields: { gap: space.xl, padding: space.gutter },
  mark: {
    width: PICTURE_SIZE,
    height: PICTURE_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: PICTURE_SIZE / 2,
    backgroundColor: color.brand,
  },
});
