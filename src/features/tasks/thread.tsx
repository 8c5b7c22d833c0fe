import { useQueryClient } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import type { AddCommunicationInput, TaskCommunication } from '@/contracts/tasks';
import { api } from '@/core/http/client';
import { writeAndTell } from '@/core/http/write';
import { Replies } from '@/features/work/detail/history';
import { ComposeRow } from '@/features/work/form/compose-row';
import { invalidateWork } from '@/features/work/refresh.data';
import { refreshAfter } from '@/features/work/refusals';
import { t } from '@/i18n/locale';
import { space } from '@/ui';
import { formatTime } from './task-rules';

export type ThreadProps = {
  items: readonly TaskCommunication[];
  /** Where a new entry goes. */
  path: string;
  /** Whether anything can be added. */
  open: boolean;
  placeholder: string;
};

/** What people said about a task or a request. */
export function Thread({ items, path, open, placeholder }: ThreadProps) {
  const client = useQueryClient();
  const send = (body: string) => {
    const input: AddCommunicationInput = { body };
    return writeAndTell(
      refreshAfter(api.post(path, input), () => invalidateWork(client)),
      { failed: t('发送失败') },
    );
  };
  return (
    <View style={styles.thread}>
      <Replies
        items={items.map(({ id, authorName, body, createdAt }) => ({
          key: id,
          name: authorName,
          meta: formatTime(createdAt),
          text: body,
        }))}
        empty={t('暂无沟通记录')}
      />
      {open && <ComposeRow place={path} placeholder={placeholder} onSend={send} />}
    </View>
  );
}

const styles = StyleSheet.create({ thread: { gap: space.xl } });
