import type { ConversationDto } from '@/contracts/conversations';
import type { ChatMessageDto } from '@/contracts/messages';
import { useInGroupCallHere } from '@/core/busy/phone-call';
import { ApiError } from '@/core/http/client';
import { queryClient } from '@/core/query/query-client';
import { useSession } from '@/core/session/session';
import { conversationsKey } from '@/features/conversations/conversations.data';
import { t } from '@/i18n/locale';
import { callBlockerNow } from '../blockers.data';
import { useCallNow } from '../calls.data';
import { groupCallOf, liveGroupCall, useRecordOutlived } from '../group-calls.data';
import { openCallTranscript, phoneCalls } from '../phone-calls.data';
import {
  type CallRecord,
  type CallRecordAction,
  type CallRecordView,
  callRecordOf,
  callRecordView,
  groupRecordView,
  isLive,
  NEUTRAL_RECORD,
  recordFromCall,
} from '../rules/records';

type Message = Pick<ChatMessageDto, 'content' | 'senderId' | 'senderName' | 'conversationId'>;

/** How a message tells of its call; what it says of a group's call may be out of date. */
export function useCallRecord(message: Message): { record: CallRecord | null; view: CallRecordView } {
  const { data: session } = useSession();
  const record = callRecordOf(message.content);
  const isGroup = record?.mode === 'group';
  const inCallHere = useInGroupCallHere(isGroup ? record.callId : null);
  const liveId = isGroup && isLive(record) && !inCallHere ? record.callId : null;
  const isOutlived = useRecordOutlived(message.conversationId, liveId);
  const { data: call } = useCallNow(isOutlived ? liveId : null);
  if (!record || (isOutlived && !call)) return { record, view: NEUTRAL_RECORD };
  if (!isGroup) return { record, view: callRecordView(record, session?.employeeId) };
  const starter = message.senderName || liveGroupCall(record.callId)?.caller.name || '';
  const current = isOutlived && call ? recordFromCall(record, call) : record;
  return { record, view: groupRecordView(current, { starter, inCallHere }) };
}

const conversationOf = (id: string) =>
  queryClient.getQueryData<ConversationDto[]>(conversationsKey)?.find((conversation) => conversation.id === id);

/** Does what a record offers; rejects with the reason when that can't be done. */
export async function followRecord(
  action: CallRecordAction,
  record: CallRecord,
  message: Message,
  myId: string | undefined,
): Promise<void> {
  const { conversationId } = message;
  if (action === 'transcript') return openCallTranscript(record.callId);
  if (action === 'back') return phoneCalls.openPhoneCall();
  if (action === 'join') {
    const live = groupCallOf(conversationId);
    const conversationName = conversationOf(conversationId)?.title;
    return phoneCalls.joinGroupCall(
      live?.id === record.callId ? live : { id: record.callId, conversationId, conversationName },
    );
  }
  const employeeId = record.callerId === myId ? record.calleeId : record.callerId;
  if (!employeeId) return;
  const blocked = callBlockerNow(employeeId);
  if (blocked) throw new ApiError('BUSY', t(blocked), 409);
  const name = nameOf(employeeId, message);
  await phoneCalls.startPhoneCall({ peer: { employeeId, name }, conversationId });
}

function nameOf(employeeId: string, { senderId, senderName, conversationId }: Message): string {
  if (senderId === employeeId && senderName) return senderName;
  const counterpart = conversationOf(conversationId)?.counterpart;
  return counterpart?.id === employeeId ? counterpart.name : '';
}
