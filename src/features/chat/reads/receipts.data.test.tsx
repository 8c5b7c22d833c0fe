import { fireEvent, screen, waitFor, within } from '@testing-library/react-native';
import type { ConversationDto } from '@/contracts/conversations';
import type { ChatMessageDto } from '@/contracts/messages';
import { fakeSite, routesOf } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { hear, renderApp } from '@/core/render-app.fixture';
import { conversation } from '@/features/conversations/conversation.fixture';
import { ME, messageOf } from '@/features/messages/message.fixture';
import { receiptMessageId } from './receipt-rules';
import { ReadersProvider, ReadReceiptMark } from './receipts';
import { useReadReceipts } from './receipts.data';

const READS = 'GET /conversations/talk/reads';
const SEQ = 120;

const group = conversation({ id: 'talk', type: 'group' });
const direct = conversation({
  id: 'talk',
  type: 'direct',
  counterpart: { id: 'b', name: 'Ben', departmentName: null },
});

const reads = (ofBen: number) => {
  const member = { avatarFileId: null, joinedAt: '', joinedSeq: 0 };
  const members = [
    { ...member, employeeId: 'a', name: 'Ada', lastReadSeq: 130 },
    { ...member, employeeId: 'b', name: 'Ben', lastReadSeq: ofBen },
    { ...member, employeeId: 'c', name: 'Cleo', lastReadSeq: 0, joinedSeq: 125 },
  ];
  return { body: { members } };
};

function Receipt({ talk }: { talk: ConversationDto }) {
  const cursors = useReadReceipts(talk, ME);
  return (
    <ReadersProvider cursors={cursors}>
      {cursors && <ReadReceiptMark seq={SEQ} cursors={cursors} conversationType={talk.type} />}
    </ReadersProvider>
  );
}

const show = (talk: ConversationDto) => renderApp(<Receipt talk={talk} />);

const hearRead = (employeeId: string, lastReadSeq: number) =>
  hear({ type: 'conversation.read', conversationId: 'talk', employeeId, lastReadSeq });

test('the mark of a group counts and names who was there and has not read', async () => {
  fakeSite({ [READS]: reads(110) });
  show(group);
  fireEvent.press(await screen.findByRole('button', { name: '1 人未读' }));
  // The mark itself bears the label of the first column.
  const column = (label: string) => within(screen.getAllByLabelText(label).at(-1)!);
  expect(column('1 人未读').getByText('Ben')).toBeTruthy();
  expect(column('1 人已读').getByText('Ada')).toBeTruthy();
  expect(screen.queryByText('Cleo')).toBeNull();

  await hearRead('b', SEQ);
  await screen.findByLabelText('0 人未读');
  expect(column('0 人未读').getByText('暂无')).toBeTruthy();
  expect(column('2 人已读').getByText('Ben')).toBeTruthy();
});

test('nobody has read less than before, whatever comes late', async () => {
  const calls = fakeSite({ [READS]: reads(110) });
  show(group);
  await screen.findByRole('button', { name: '1 人未读' });
  await hearRead('b', SEQ);
  await hearRead('b', 90);
  await hearRead(ME, 500);
  expect(await screen.findByRole('button', { name: '已读' })).toBeTruthy();
  expect(calls).toHaveLength(1);

  // A member came or went: the site is asked again, and answers as it was a moment ago.
  const message: ChatMessageDto = messageOf(131, { kind: 'system_note' });
  await hear({ type: 'conversation.message.created', conversationId: 'talk', message });
  await waitFor(() => expect(calls).toHaveLength(2));
  await waitFor(() => expect(queryClient.isFetching()).toBe(0));
  expect(screen.getByRole('button', { name: '已读' })).toBeTruthy();
});

test('a site without receipts is asked once, and a direct chat then tells what it knows itself', async () => {
  const calls = fakeSite();
  const { rerender } = show({ ...direct, counterpartLastReadSeq: 0 });
  expect(await screen.findByText('未读')).toBeTruthy();
  await hearRead('b', SEQ);
  rerender(<Receipt talk={{ ...direct, counterpartLastReadSeq: SEQ }} />);
  expect(screen.getByText('已读')).toBeTruthy();
  rerender(<Receipt talk={direct} />);
  expect(screen.queryByText(/读$/)).toBeNull();
  expect(routesOf(calls)).toEqual([READS]);
});

const mine = (seq: number, rest: Partial<ChatMessageDto> = {}) => messageOf(seq, { senderId: ME, ...rest });

test.each<[string, ChatMessageDto[], inGroup: string | null, inDirect: string | null]>([
  ['mine is the last', [messageOf(1), mine(2)], 'id2', 'id2'],
  ['mine was answered', [mine(1), messageOf(2)], 'id1', null],
  ['the last is still on its way', [mine(1), mine(2, { id: 'optimistic:1' })], 'id1', null],
  ['only others spoke', [messageOf(1)], null, null],
])('which message carries the mark when %s', (_, messages, inGroup, inDirect) => {
  expect(receiptMessageId(messages, ME, 'group')).toBe(inGroup);
  expect(receiptMessageId(messages, ME, 'direct')).toBe(inDirect);
  expect(receiptMessageId(messages, null, 'group')).toBeNull();
});
