import { createContext, useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ChatMessageDto } from '@/contracts/messages';
import { t } from '@/i18n/locale';
import { Button, Pill, space } from '@/ui';

/** What the chat of a space knows about its messages. */
export type SpaceChat = {
  projectId: string;
  /** Whether the reader owns the space, and so may steer its manager. */
  isOwner: boolean;
  /** Open questions to the reader, and the messages that ask them. */
  questionIds: ReadonlySet<string>;
  questionMessageIds: ReadonlySet<string>;
  /** Null where nobody would hear the answer. */
  onAnswer: (() => void) | null;
};

export const SpaceChatContext = createContext<SpaceChat | null>(null);

/** Offers to answer a message that asks the reader something. */
export function SpaceQuestion({ message }: { message: ChatMessageDto }) {
  const chat = useContext(SpaceChatContext);
  const { projectQuestionId } = message.content;
  const isAsked = typeof projectQuestionId === 'string' && chat?.questionIds.has(projectQuestionId);
  if (!chat || !(isAsked || chat.questionMessageIds.has(message.id))) return null;
  return (
    <View style={styles.row}>
      <View>
        <Pill tone="acceptance" label={t('待回答')} />
      </View>
      {chat.onAnswer && <Button compact variant="secondary" label={t('回答')} onPress={chat.onAnswer} />}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.m },
});
