import Ionicons from '@expo/vector-icons/Ionicons';
import { useQueryClient } from '@tanstack/react-query';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { AttachmentRef } from '@/contracts/conversations';
import { SheetError } from '@/core/form/sheet-error';
import { useSheetTask } from '@/core/form/sheet-task';
import { useUnsentText } from '@/core/form/unsent';
import { useSession } from '@/core/session/session';
import { useConversations } from '@/features/conversations/conversations.data';
import { pickableMembers, useDirectoryWith } from '@/features/people/members.data';
import { t } from '@/i18n/locale';
import { Button, color, IconButton, Input, lengthState, space, Text } from '@/ui';
import { type SentSoFar, sendFilesToChat } from './sending.data';
import { TargetFace, TargetList } from './target-list';
import { type SendTarget, sendTargets } from './targets';

const MOST_IN_NOTE = 500;

const summaryOf = (files: readonly AttachmentRef[]): string =>
  t('{n} 个文件', { n: files.length }) + t('：') + files.map(({ name }) => name).join(t('、'));

type SendToChatListProps = {
  files: readonly AttachmentRef[];
  onDone: () => void;
};

/** Sends files to a colleague or a group, with a few words if need be. */
export function SendToChatList({ files, onDone }: SendToChatListProps) {
  const client = useQueryClient();
  const [target, setTarget] = useState<SendTarget | null>(null);
  const { data: session } = useSession();
  // Whoever closes the sheet, or whom the site refuses after that, finds the words again, but only for the same person.
  const place = `files/${files.map(({ fileRecordId }) => fileRecordId).join()}/${target?.key}`;
  const [note, setNote] = useUnsentText(place);
  const sent = useRef<SentSoFar>(new Map());
  const { busy, error, run } = useSheetTask({ failed: t('发送失败'), onClose: onDone });
  const myId = session?.employeeId ?? null;
  const length = lengthState(note, MOST_IN_NOTE);
  const send = () =>
    target &&
    !length.error &&
    run(async () => {
      await sendFilesToChat(client, { target, files, note, myId, sent: sent.current });
      setNote('');
      return { done: t('已发送到「{name}」', { name: target.name }) };
    });
  return (
    <>
      {/* Kept while one confirms, so that the search is still there on the way back. */}
      <View style={target ? styles.hidden : styles.fill}>
        <Targets summary={summaryOf(files)} onPick={setTarget} />
      </View>
      {target && (
        <View style={styles.confirm}>
          <View style={styles.target}>
            <IconButton
              label={t('返回')}
              disabled={busy}
              icon={<Ionicons name="chevron-back" size={22} color={color.textPrimary} />}
              onPress={() => setTarget(null)}
            />
            <TargetFace target={target} />
            <View style={styles.fill}>
              <Text variant="label" tone="tertiary">
                {t('发送给')}
              </Text>
              <Text variant="listTitle" numberOfLines={1}>
                {target.name}
              </Text>
            </View>
          </View>
          <Text variant="label" tone="tertiary" numberOfLines={3}>
            {summaryOf(files)}
          </Text>
          <Input
            label={t('留言（可选）')}
            value={note}
            onChangeText={setNote}
            editable={!busy}
            returnKeyType="send"
            onSubmitEditing={send}
            {...length}
          />
          <View style={styles.buttons}>
            <Button
              variant="secondary"
              label={t('取消')}
              disabled={busy}
              onPress={() => setTarget(null)}
              style={styles.fill}
            />
            <Button
              label={t('发送')}
              disabled={length.error !== undefined}
              loading={busy}
              onPress={send}
              style={styles.fill}
            />
          </View>
        </View>
      )}
      <SheetError error={error} />
    </>
  );
}

function Targets({ summary, onPick }: { summary: string; onPick: (target: SendTarget) => void }) {
  const { data: session } = useSession();
  const chats = useConversations();
  const { directory } = useDirectoryWith(chats.data?.map(({ counterpart }) => counterpart?.id) ?? []);
  const colleagues = pickableMembers(directory.data, session?.employeeId);
  // Either list is worth showing without the other.
  const targets = sendTargets(chats.data ?? [], colleagues);
  const isSettled = !chats.isPending && !directory.isPending;
  return (
    <TargetList
      targets={targets.length || (isSettled && !chats.isError && !directory.isError) ? targets : undefined}
      query={[chats, directory]}
      placeholder={t('搜索同事或群聊…')}
      nobody={t('没有匹配的同事或群聊')}
      verb={t('发送给')}
      headings={{ group: t('群聊'), person: t('同事') }}
      header={
        <Text variant="label" tone="tertiary" numberOfLines={3}>
          {`${t('发送给同事，或发到你所在的群聊')} · ${summary}`}
        </Text>
      }
      onPick={onPick}
    />
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1, minWidth: 0 },
  hidden: { display: 'none' },
  confirm: { gap: space.l, paddingHorizontal: space.gutter },
  // The arrow stands above the texts, and not its room for the finger.
  target: { flexDirection: 'row', alignItems: 'center', gap: space.m, marginLeft: -space.l },
  buttons: { flexDirection: 'row', gap: space.l },
});
