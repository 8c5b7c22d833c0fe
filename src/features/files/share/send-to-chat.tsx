import { useQueryClient } from '@tanstack/react-query';
import { useRef, useState } from 'react';
import type { AttachmentRef } from '@/contracts/conversations';
import { SheetError } from '@/core/form/sheet-error';
import { useSheetTask } from '@/core/form/sheet-task';
import { useUnsentText } from '@/core/form/unsent';
import { useSession } from '@/core/session/session';
import { t } from '@/i18n/locale';
import { Input, lengthState, Text } from '@/ui';
import { type SentSoFar, sendFilesToChat, useSendTargets } from './sending.data';
import { TargetChoice } from './target-choice';
import type { SendTarget } from './targets';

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
  const summary = summaryOf(files);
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
      <TargetChoice
        {...useSendTargets()}
        chosen={target}
        onPick={setTarget}
        placeholder={t('搜索同事或群聊…')}
        nobody={t('没有匹配的同事或群聊')}
        verb={t('发送给')}
        headings={{ group: t('群聊'), person: t('同事') }}
        header={
          <Text variant="label" tone="tertiary" numberOfLines={3}>
            {`${t('发送给同事，或发到你所在的群聊')} · ${summary}`}
          </Text>
        }
        summary={summary}
        send={{ label: t('发送'), busy, disabled: length.error !== undefined, onPress: send }}
      >
        <Input
          label={t('留言（可选）')}
          value={note}
          onChangeText={setNote}
          editable={!busy}
          returnKeyType="send"
          onSubmitEditing={send}
          {...length}
        />
      </TargetChoice>
      <SheetError error={error} />
    </>
  );
}
