import type { ConversationDto } from '@/contracts/conversations';
import { useInGroupHere } from '@/core/busy/phone-call';
import { writeAndTell } from '@/core/write/write';
import { useCallBlocker, useGroupCallBlocker } from '@/features/calls/blockers.data';
import { useGroupCall } from '@/features/calls/group-calls.data';
import { phoneCalls } from '@/features/calls/phone-calls.data';
import { groupCallButton } from '@/features/calls/rules/group-rules';
import { usePersonStatus } from '@/features/people/person-status.data';
import type { CallControl } from './header-facts';

/** The call button of a conversation; null where nobody can be called. */
export function useCallControl(conversation: ConversationDto | null, name: string): CallControl | null {
  const peer = (conversation?.type === 'direct' && conversation.counterpart) || null;
  const groupId = conversation?.type === 'group' && !conversation.dissolvedAt ? conversation.id : null;
  const hasLeft = usePersonStatus(peer?.id) !== null;
  const peerBlocked = useCallBlocker(peer?.id);
  const groupBlocked = useGroupCallBlocker(groupId);
  const inCallHere = useInGroupHere(groupId);
  const live = groupCallButton(useGroupCall(groupId), { inCallHere });

  if (conversation && peer && !hasLeft) {
    const whom = { peer: { employeeId: peer.id, name: peer.name }, conversationId: conversation.id };
    return { blocked: peerBlocked, live: null, onPress: () => void writeAndTell(phoneCalls.startPhoneCall(whom)) };
  }
  if (!groupId) return null;
  if (live.kind === 'inCall') return { blocked: null, live, onPress: () => phoneCalls.openPhoneCall() };
  return {
    blocked: groupBlocked,
    live: live.kind === 'join' ? live : null,
    onPress: () => void writeAndTell(phoneCalls.startGroupCall({ conversationId: groupId, name })),
  };
}
