import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import type { DirectoryMember } from '@/contracts/people';
import { useReplaceWithConversation } from '@/core/links/navigation';
import { useHitsAloud } from '@/core/query/hits-aloud';
import { LoadState } from '@/core/query/load-state';
import { useSession } from '@/core/session/session';
import { useOnePress } from '@/core/write/use-one-press';
import { writeAndTell } from '@/core/write/write';
import { MemberRow } from '@/features/people/member-row';
import {
  naming,
  pickableMembers,
  useAnewFor,
  useDirectoryMembers,
  useFoundMembers,
} from '@/features/people/members.data';
import { NobodyFound } from '@/features/people/nobody-found';
import { t } from '@/i18n/locale';
import { KeyboardAvoidingView } from '@/platform/keyboard';
import { keepsWriting } from '@/platform/text-field';
import { NoMatch, SearchField, space, Text, useBottomGap, useFromTop } from '@/ui';
import { openDirectConversation } from './conversations.data';

/** Starts a conversation with one colleague. */
export function NewDirectScreen() {
  const client = useQueryClient();
  const replaceWithConversation = useReplaceWithConversation();
  const { data: session } = useSession();
  const directory = useDirectoryMembers();
  const [search, setSearch] = useState('');
  const list = useFromTop(search);
  const [openingId, setOpeningId] = useState<string | null>(null);
  const colleagues = pickableMembers(directory.data, session?.employeeId);
  useAnewFor(!colleagues.length);
  const found = useFoundMembers(colleagues, search);
  useHitsAloud(search, directory.data ? found.length : null);
  const { busy, press } = useOnePress();
  const bottom = useBottomGap();

  const open = ({ id }: DirectoryMember) =>
    press(async () => {
      setOpeningId(id);
      const opened = await writeAndTell(naming(openDirectConversation(client, id)), { failed: t('打开对话失败') });
      if (!opened) return;
      replaceWithConversation(opened.answer);
      return 'left';
    });

  return (
    <KeyboardAvoidingView behavior="padding" style={styles.screen}>
      <View style={styles.top}>
        <SearchField value={search} onChangeText={setSearch} placeholder={t('搜索成员')} />
        <Text variant="label" tone="tertiary">
          {t('一对一私聊，对方会在「同事对话」里看到你')}
        </Text>
      </View>
      {directory.data ? (
        <FlatList
          ref={list}
          data={found}
          keyExtractor={({ id }) => id}
          renderItem={({ item }) => (
            <MemberRow
              member={item}
              busy={busy && item.id === openingId}
              disabled={busy}
              onPress={(member) => void open(member)}
            />
          )}
          ListEmptyComponent={
            <NobodyFound>
              <NoMatch />
            </NobodyFound>
          }
          {...keepsWriting}
          contentContainerStyle={[styles.list, { paddingBottom: bottom }]}
        />
      ) : (
        <LoadState query={directory} />
      )}
    </KeyboardAvoidingView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  top: { gap: space.m, paddingHorizontal: space.gutter, paddingTop: space.m, paddingBottom: space.l },
  list: { flexGrow: 1 },
});
