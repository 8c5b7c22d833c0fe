import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { DirectoryMember } from '@/contracts/people';
import { t } from '@/i18n/locale';
import { Button, radius, space, Text } from '@/ui';
import { ChoiceField } from '@/ui/form';

type GroupHostProps = {
  /** Those who will be in the group. */
  chosen: DirectoryMember[];
  hostId: string;
  onChoose: (id: string) => void;
};

/** Lets one of the chosen members own the new group; few need that, so it opens on demand. */
export function GroupHost({ chosen, hostId, onChoose }: GroupHostProps) {
  const [shown, setShown] = useState(false);
  const options = [
    { value: '', label: t('我（创建者）') },
    ...chosen.map(({ id, name }) => ({ value: id, label: name })),
  ];
  return (
    <>
      <Button
        compact
        variant="text"
        label={shown ? t('收起高级设置') : t('高级设置')}
        aria-expanded={shown}
        onPress={() => setShown(!shown)}
        style={styles.toggle}
      />
      {shown && (
        <View style={styles.section}>
          <View style={styles.card}>
            <ChoiceField row="settings" label={t('选择主持人')} options={options} value={hostId} onChange={onChoose} />
          </View>
          <Text variant="label" tone="tertiary">
            {t('主持人负责协调群聊，从已选成员中指定；留空则为创建者')}
          </Text>
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  toggle: { alignSelf: 'flex-start', marginLeft: -space.m },
  section: { gap: space.s },
  card: { borderRadius: radius.control, overflow: 'hidden' },
});
