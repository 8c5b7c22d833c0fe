import type { DirectoryMember } from '@/contracts/people';
import type { SiteDescriptor } from '@/contracts/site';
import { useMeetingCallStore } from '@/core/busy/meeting-call';
import { usePhoneCallStore } from '@/core/busy/phone-call';
import { siteKeys, useSiteDescriptor } from '@/core/entrance/descriptor';
import { queryClient } from '@/core/query/query-client';
import { getServer } from '@/core/site/site-store';
import { membersKey, useDirectoryWith } from '@/features/people/members.data';
import { phoneCalls } from './phone-calls.data';
import { callBlocker } from './rules/call-rules';

type Id = string | null | undefined;

/** Undefined for somebody who isn't in the directory, and may have joined since it was read. */
const isActiveIn = (members: readonly DirectoryMember[] | undefined, id: string): boolean | undefined => {
  const member = members?.find((one) => one.id === id);
  return member && member.status === 'active';
};

/** Whether a voice call goes on, other than the one of a group. */
const useIsOnPhone = (groupId: Id = null): boolean =>
  usePhoneCallStore(
    ({ phase, mode, conversationId }) =>
      phase !== null && phase !== 'ended' && !(groupId && mode === 'group' && conversationId === groupId),
  );

const useIsInMeeting = (): boolean => useMeetingCallStore(({ status }) => status !== null);

/** Why a colleague can't be called now, as a text for `t`. A recording is told of when one tries. */
export function useCallBlocker(peerId: Id): string | null {
  const enabled = Boolean(peerId);
  const { data: site } = useSiteDescriptor({ enabled });
  const { directory, missing } = useDirectoryWith([peerId], enabled);
  const [phoneCall, meetingCall] = [useIsOnPhone(), useIsInMeeting()];
  if (!peerId) return null;
  return callBlocker({
    rtc: site?.features.rtc,
    counterpartActive: missing.includes(peerId) ? false : isActiveIn(directory.data, peerId),
    phoneCall,
    meetingCall,
  });
}

/** The same for a group's call, which the user may be in already. */
export function useGroupCallBlocker(groupId: Id): string | null {
  const { data: site } = useSiteDescriptor({ enabled: Boolean(groupId) });
  const [phoneCall, meetingCall] = [useIsOnPhone(groupId), useIsInMeeting()];
  return groupId ? callBlocker({ rtc: site?.features.rtc, phoneCall, meetingCall }) : null;
}

/** The same at the moment of a press, by what is known without asking. */
export function callBlockerNow(peerId: string): string | null {
  const site = queryClient.getQueryData<SiteDescriptor>(siteKeys.descriptor(getServer().id));
  const members = queryClient.getQueryData<DirectoryMember[]>(membersKey);
  const known = { rtc: site?.features.rtc, counterpartActive: isActiveIn(members, peerId) };
  return callBlocker({ ...known, phoneCall: false, meetingCall: false }) ?? phoneCalls.localCallBlocker();
}
