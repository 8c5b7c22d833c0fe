import { router, Stack } from 'expo-router';
import { useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { ConversationDto } from '@/contracts/conversations';
import { useSession } from '@/core/session/session';
import { useGroup, useGroupEvents } from '@/features/conversations/groups/groups.data';
import { ConversationAvatar } from '@/features/people/avatars/conversation-avatar';
import { usePersonStatus } from '@/features/people/person-status.data';
import { usePresence } from '@/features/people/presence.data';
import { HIT, space, useTextWidth } from '@/ui';
import { useCallControl } from './call-control.data';
import { ChatHeaderActions, ChatHeaderTitle } from './chat-header';
import { headerFacts } from './header-facts';

export const HEADER_AVATAR_SIZE = 34;
/** The button that leads back stands before it. */
const TITLE_START = 56;
/** With less room the name matters more than the picture. */
const NAME_WIDTH = 150;

type ConversationHeaderProps = {
  id: string;
  /** Null while it isn't known. */
  conversation: ConversationDto | null;
  /** The site has no such conversation, or not for this person. */
  missing?: boolean;
  onLinkTask: () => void;
};

/** Puts the conversation into the header of its screen. */
export function ConversationHeader({ id, conversation, missing = false, onLinkTask }: ConversationHeaderProps) {
  // Each by itself, as every message changes the conversation, and another header draws the whole navigator.
  const { title, subtitle, dissolved, linkLabel, status, online } = useHeaderFacts(conversation);
  const type = conversation?.type;
  const counterpart = conversation?.counterpart;
  const memberPreview = conversation?.memberPreview;
  const call = useCallControl(conversation, title);
  const linkTask = linkLabel ? { label: linkLabel, onPress: onLinkTask } : null;
  const [actionsWidth, setActionsWidth] = useState(HIT);
  const { width } = useWindowDimensions();
  const { left, right } = useSafeAreaInsets();
  const maxWidth = width - left - right - TITLE_START - actionsWidth - space.l;
  const hasRoom = maxWidth >= useTextWidth(NAME_WIDTH);
  const avatar = type && hasRoom && (
    <ConversationAvatar
      conversation={{ id, type, counterpart, memberPreview }}
      title={title}
      size={HEADER_AVATAR_SIZE}
    />
  );
  const info = { title, subtitle, dissolved, status, online, avatar, linkTask };
  const open = (page: 'history' | 'settings') => router.push({ pathname: `/chat/[id]/${page}`, params: { id } });
  return (
    <Stack.Screen
      options={{
        headerTitle: () => <ChatHeaderTitle info={info} maxWidth={maxWidth} />,
        headerRight: () => (
          <ChatHeaderActions
            call={call}
            onHistory={missing ? undefined : () => open('history')}
            onGroupSettings={type === 'group' ? () => open('settings') : undefined}
            onWidth={setActionsWidth}
          />
        ),
      }}
    />
  );
}

function useHeaderFacts(conversation: ConversationDto | null) {
  const { data: session } = useSession();
  const isGroup = conversation?.type === 'group';
  const groupId = isGroup ? conversation.id : undefined;
  const { data: group } = useGroup(groupId);
  // For the whole chat: who can be mentioned follows from the same members.
  useGroupEvents(groupId);
  const counterpartId = conversation?.type === 'direct' ? conversation.counterpart?.id : undefined;
  const counterpartStatus = usePersonStatus(counterpartId);
  const memberIds = group?.members.map(({ employeeId }) => employeeId) ?? [];
  const online = usePresence(isGroup ? memberIds : [counterpartId]);

  return headerFacts({
    conversation,
    isNewWork: false,
    myName: session?.name ?? '',
    assistantName: session?.assistantName,
    group,
    counterpartOnline: counterpartId ? online?.has(counterpartId) : undefined,
    counterpartStatus,
    groupOnline: online && memberIds.filter((id) => id === session?.employeeId || online.has(id)).length,
  });
}
