import { renderHook } from '@testing-library/react-native';
import type { ChatMessageDto } from '@/contracts/messages';
import { openConversation } from '@/core/links/navigation';
import { messageOf } from '@/features/messages/message.fixture';
import { usePlanFollow } from './plan-follow.data';

let mockIsFocused = true;
jest.mock('expo-router', () => ({ useNavigation: () => ({ isFocused: () => mockIsFocused }) }));
jest.mock('@/core/links/navigation', () => ({ openConversation: jest.fn() }));

type Status = NonNullable<ChatMessageDto['generation']>['status'];

const reply = (seq: number, status: Status = 'complete') =>
  messageOf(seq, {
    senderType: 'assistant',
    content: { text: '', planId: 'plan', threadConversationId: `thread${seq}` },
    generation: { status, runId: null },
  });

const opened = () => jest.mocked(openConversation).mock.calls.flat();

test('work that the assistant takes elsewhere is followed once, while one watches', () => {
  const old = [reply(1), messageOf(2)];
  const { rerender } = renderHook((messages: ChatMessageDto[]) => usePlanFollow(messages, true), { initialProps: old });
  rerender([...old, reply(3, 'streaming')]);
  expect(opened()).toEqual([]);
  rerender([...old, reply(3)]);
  rerender([...old, reply(3), messageOf(4)]);
  expect(opened()).toEqual(['thread3']);

  mockIsFocused = false;
  rerender([...old, reply(3), reply(5)]);
  mockIsFocused = true;
  rerender([...old, reply(3), reply(5), messageOf(6)]);
  expect(opened()).toEqual(['thread3']);
});
