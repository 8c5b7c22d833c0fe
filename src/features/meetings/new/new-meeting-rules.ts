import {
  type CreateMeetingInput,
  MEETING_LIMITS,
  type MeetingAccountDto,
  type MeetingMode,
  type MeetingProvider,
  MOST_PARTICIPANTS,
} from '@/contracts/meetings';
import { isTooLong } from '@/core/form/notes';
import type { Window } from '@/features/work/days/calendar';
import { type RecurrenceDraft, toRecurrenceRule } from '@/features/work/repetition/recurrence';

export type NewMeetingValues = {
  title: string;
  agenda: string;
  times: Window;
  mode: MeetingMode;
  provider: MeetingProvider;
  meetingUrl: string;
  location: string;
  /** The host is not among them. */
  participantIds: readonly string[];
  recurrence: RecurrenceDraft;
};

/** Where an online meeting can be held: in the site's own rooms, with a connected vendor, and always at some address. */
export const providerOptions = (
  rtc: boolean | undefined,
  accounts: readonly Pick<MeetingAccountDto, 'provider' | 'connected'>[] = [],
): MeetingProvider[] => [
  ...(rtc ? (['velmora'] as const) : []),
  ...accounts.filter(({ connected }) => connected).map(({ provider }) => provider),
  'link',
];

/** The choice, as long as it is offered. */
export const chosenProvider = (choice: MeetingProvider | null, offered: readonly MeetingProvider[]): MeetingProvider =>
  choice && offered.includes(choice) ? choice : (offered[0] ?? 'link');

/** Vendors make the link by themselves, and hold no series. */
export const isVendor = (provider: MeetingProvider): boolean => provider === 'zoom' || provider === 'tencent_meeting';

const needsLink = ({ mode, provider }: NewMeetingValues): boolean => mode === 'online' && provider === 'link';

/** The first thing that keeps the meeting from being made. */
export function newMeetingProblem(values: NewMeetingValues): 'title' | 'time' | 'link' | 'people' | 'length' | null {
  const { title, times, mode, meetingUrl, participantIds } = values;
  if (!title.trim()) return 'title';
  if (times.end <= times.start) return 'time';
  if (needsLink(values) && !meetingUrl.trim()) return 'link';
  if (participantIds.length > MOST_PARTICIPANTS) return 'people';
  // What doesn't show is not sent either.
  const sent = {
    ...values,
    ...(mode === 'online' && { location: '' }),
    ...(!needsLink(values) && { meetingUrl: '' }),
  };
  return isTooLong(sent, MEETING_LIMITS) ? 'length' : null;
}

export type NewMeetingBody = Omit<CreateMeetingInput, 'actionId'>;

/** What is sent. The form keeps what a mode has no use for, in case the mode is changed back. */
export function newMeetingBody(values: NewMeetingValues): NewMeetingBody {
  const { title, agenda, times, mode, provider, meetingUrl, location, participantIds, recurrence } = values;
  const repetition = mode === 'online' && isVendor(provider) ? undefined : toRecurrenceRule(recurrence, times.start);
  return {
    title: title.trim(),
    agenda: agenda.trim(),
    mode,
    ...(mode === 'online' ? { provider } : { location: location.trim() }),
    ...(needsLink(values) && { meetingUrl: meetingUrl.trim() }),
    startAt: times.start.toISOString(),
    endAt: times.end.toISOString(),
    participantIds: [...participantIds],
    ...(repetition && { recurrence: repetition }),
  };
}

/** A key for `t`, with what belongs into it. */
export function createdMessage(
  created: number | undefined,
  { mode, provider }: Pick<NewMeetingValues, 'mode' | 'provider'>,
): [key: string, params?: { n: number }] {
  if (created && created > 1) return ['已创建 {n} 场会议，邀请已发送', { n: created }];
  if (mode === 'offline' || provider === 'link') return ['会议已创建，邀请已发送'];
  return [isVendor(provider) ? '会议已创建，会议链接已生成并发送邀请' : '会议已创建，参会人可从会议卡片进入'];
}
