import { fireEvent, screen } from '@testing-library/react-native';
import { renderApp } from '@/core/render-app.fixture';
import { messageOf } from '@/features/messages/message.fixture';
import { MessageBody } from './message-body';

const nothing = () => {};
const facts = { conversationType: 'assistant', conversationId: 'talk', mine: false, retry: false } as const;
const events = { onActions: nothing, onRetry: nothing, onLocate: nothing, onOpenReceipt: nothing };

/** An answer that drew on a document, which is folded away below it. */
const answer = (seq: number) => {
  const sources = [{ itemId: `00000000-0000-4000-8000-00000000000${seq}`, title: `制度 ${seq}`, numbers: [] }];
  const message = messageOf(seq, { senderType: 'assistant', content: { text: '见制度', sources } });
  return <MessageBody message={message} {...facts} {...events} />;
};

test('what is unfolded in a message stays folded in the one that takes over its view', () => {
  const { rerender } = renderApp(answer(1));
  fireEvent.press(screen.getByRole('button', { name: /企业知识/ }));
  rerender(answer(1));
  expect(screen.getByText('制度 1')).toBeVisible();
  rerender(answer(2));
  expect(screen.queryByText('制度 2')).toBeNull();
});
