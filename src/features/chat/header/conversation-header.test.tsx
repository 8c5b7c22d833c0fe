import { screen } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { hear, renderApp } from '@/core/render-app.fixture';
import { conversation } from '@/features/conversations/conversation.fixture';
import { groupKey } from '@/features/conversations/groups/groups.data';
import { messageOf } from '@/features/messages/message.fixture';
import { ConversationHeader } from './conversation-header';

jest.mock('expo-router', () => ({
  Stack: { Screen: ({ options }: { options: { headerTitle: () => ReactNode } }) => options.headerTitle() },
  useFocusEffect: () => {},
}));

test('a group that is open counts a member whom somebody else adds', async () => {
  const member = (employeeId: string) => ({
    employeeId,
    name: '林',
    role: 'member',
    departmentName: null,
    joinedAt: '',
  });
  const group = { id: 'talk', name: '周会', ownerId: null, members: [member('a')], dissolvedAt: null, isOwner: false };
  queryClient.setQueryData(groupKey('talk'), group);
  fakeSite({ 'GET /groups/talk': { body: { ...group, members: [member('a'), member('b')] } } });
  renderApp(
    <ConversationHeader id="talk" conversation={conversation({ id: 'talk', type: 'group' })} onLinkTask={jest.fn()} />,
  );
  expect(screen.getByText(/1 名成员/)).toBeTruthy();

  const message = messageOf(8, { kind: 'system_note', senderType: 'system' });
  await hear({ type: 'conversation.message.created', conversationId: 'talk', message });
  expect(await screen.findByText(/2 名成员/)).toBeTruthy();
});
