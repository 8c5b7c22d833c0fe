import type { CallDto } from '@/contracts/calls';
import { isRecordingActive } from '@/core/busy/meeting-recording';
import { openConversation } from '@/core/links/navigation';
import { getRouteContext } from '@/core/links/route-context';
import { writeAndTell } from '@/core/write/write';
import { t } from '@/i18n/locale';
import { getAppActivity } from '@/platform/app-state';
import { newsFeedback } from '@/platform/haptics';
import { showBanner, toast } from '@/ui';
import { noteCallUpdate, noteLiveLine } from '../calls.data';
import type { CallsApi } from '../calls-api';
import { GroupCall } from '../engine/group-call';
import { PhoneCall } from '../engine/phone-call';
import {
  groupCallOf,
  liveGroupCall,
  noteGroupCall,
  remember,
  resetGroupCalls,
  setGroupCalls,
} from '../group-calls.data';
import { isGroupCall, isIncomingFor, isTerminal, staleCallAlert, yieldsTo } from '../rules/call-rules';
import { isInGroupCall } from '../rules/group-rules';
import type { CallLine } from '../rules/transcript';
import { dismissCallAlerts, sweepCallAlerts } from './call-alerts';
import type { DeviceCalls } from './device-calls.data';

const KEPT = 50;
/** A group's call is news for so long. */
const NEWS_SECONDS = 30;
const BANNER_MS = 8000;

/** Runs one at a time. Whoever asks meanwhile causes one more run after it. */
function oneAtATime(run: () => Promise<void>): () => Promise<void> {
  let running: Promise<void> | null = null;
  let isWantedAgain = false;
  const start = (): Promise<void> => {
    isWantedAgain = running !== null;
    running ??= run()
      .catch(() => {})
      .finally(() => {
        running = null;
        if (isWantedAgain) void start();
      });
    return running;
  };
  return start;
}

/** Keeps this device in step with the site's calls: lets them ring, follows the current one, and tells of groups'. */
export class CallSync {
  /** Calls that are over, for the notifications that still speak of them. */
  private readonly settled = new Map<string, CallDto>();
  private readonly announced = new Set<string>();
  readonly syncActiveCalls = oneAtATime(() => this.fetchActive());
  readonly syncGroupCalls = oneAtATime(() => this.fetchGroups());

  constructor(
    private readonly calls: DeviceCalls,
    private readonly api: CallsApi,
  ) {
    calls.onOver((call) => {
      if (call.call) this.noteSettled(call.call);
      if (call instanceof GroupCall) void this.syncGroupCalls();
      void this.syncActiveCalls();
    });
  }

  async syncCalls(): Promise<void> {
    await Promise.all([this.syncActiveCalls(), this.syncGroupCalls()]);
  }

  /** Handles calls for this employee from now on, or for nobody. A call that is going on stays. */
  setPhoneCallViewer(viewerId: string | null): void {
    if (viewerId === this.calls.viewerId) return;
    this.calls.viewerId = viewerId;
    resetGroupCalls();
    this.announced.clear();
    if (viewerId) void this.syncCalls();
  }

  /** Takes in the site's record of a call, whether the site sent it now or was asked for it at an earlier time. */
  handleCallUpdate(call: CallDto, time?: number): void {
    noteCallUpdate(call);
    const { viewerId, current } = this.calls;
    if (!viewerId) return;
    this.noteSettled(call);
    const isMeant = isGroupCall(call) || call.callee?.employeeId === viewerId;
    if (isMeant && staleCallAlert(call, viewerId)) dismissCallAlerts(call.id).catch(() => {});
    if (isGroupCall(call)) {
      const hasStarted = noteGroupCall(call, time);
      if (current instanceof GroupCall && current.active && current.isAbout(call))
        current.serverUpdate(liveGroupCall(call.id) ?? call);
      else if (hasStarted) this.announce(call, viewerId);
      return;
    }
    if (this.calls.crossed?.id === call.id) this.calls.crossed = call;
    if (!current?.active) {
      if (isIncomingFor(call, viewerId)) this.calls.presentIncoming(call);
    } else if (current instanceof PhoneCall) this.compare(current, call, viewerId);
  }

  /** Says why a call doesn't ring here that somebody wants to take. Once they are free, it does. */
  async explainSilence(callId: string): Promise<void> {
    const reason = this.calls.current?.id === callId ? null : this.calls.localCallBlocker();
    if (!reason) return;
    const call = await this.readCall(callId);
    if (call && !isIncomingFor(call, this.calls.viewerId)) return;
    toast(isRecordingActive() ? t('正在录音，暂停后即可接听') : t(reason), 'error');
  }

  handleTranscriptLine(callId: string, line: CallLine): void {
    if (!liveGroupCall(callId) || this.calls.current?.id === callId) noteLiveLine(callId, line);
  }

  /** A call of two came while one of two is going on: the same one, or one that crosses it. */
  private compare(current: PhoneCall, call: CallDto, viewerId: string) {
    if (current.id === call.id) return current.serverUpdate(call);
    if (!isIncomingFor(call, viewerId)) return current.id === null && current.serverUpdate(call);
    if (current.direction !== 'outgoing' || current.answered || this.calls.hasEnded(call.id)) return;
    this.calls.crossed = call;
    if (current.call && yieldsTo(current.call, call)) current.withdraw();
  }

  private noteSettled(call: CallDto) {
    if (!isTerminal(call.status)) return;
    this.settled.delete(call.id);
    this.settled.set(call.id, call);
    for (const oldest of this.settled.keys()) {
      if (this.settled.size <= KEPT) break;
      this.settled.delete(oldest);
    }
  }

  private async fetchActive() {
    const { viewerId } = this.calls;
    if (!viewerId) return;
    const since = Date.now();
    const active = await this.api.active();
    for (const call of active) this.handleCallUpdate(call, since);
    const { current } = this.calls;
    if (current?.active && current.id && !active.some(({ id }) => id === current.id)) {
      const call = await this.readCall(current.id);
      if (call && this.calls.current === current) current.serverUpdate(call);
    }
    const lookUp = (id: string) =>
      active.find((call) => call.id === id) ?? liveGroupCall(id) ?? this.settled.get(id) ?? this.readCall(id);
    sweepCallAlerts(lookUp, viewerId).catch(() => {});
  }

  private async fetchGroups() {
    if (!this.calls.viewerId) return;
    const since = Date.now();
    const live = await this.api.groupsLive();
    setGroupCalls(live, since);
    const { current } = this.calls;
    if (!(current instanceof GroupCall) || !current.active || !current.id) return;
    const call = liveGroupCall(current.id) ?? (await this.readCall(current.id));
    if (call && this.calls.current === current) current.serverUpdate(call);
  }

  private async readCall(id: string): Promise<CallDto | null> {
    const call = await this.api.get(id).catch(() => null);
    if (call) this.noteSettled(call);
    return call;
  }

  /** Tells of a group's new call once, if ever. */
  private announce(call: CallDto, viewerId: string) {
    if (this.announced.has(call.id)) return;
    remember(this.announced, call.id, KEPT);
    const isOwn = call.caller.employeeId === viewerId || isInGroupCall(call, viewerId);
    const isBusy = getAppActivity() !== 'active' || this.calls.localCallBlocker() !== null;
    if (isOwn || isBusy || call.durationSeconds > NEWS_SECONDS) return;
    newsFeedback();
    const { conversationId, conversationName, caller } = call;
    // On screen the chat itself shows it.
    if (conversationId === getRouteContext().conversationId) return;
    showBanner({
      kind: 'call',
      title: t('{name} 发起了群语音通话', { name: caller.name }),
      body: conversationName ?? '',
      durationMs: BANNER_MS,
      onPress: () => conversationId && openConversation(conversationId),
      action: {
        label: t('加入'),
        onPress: () => void writeAndTell(this.calls.joinGroupCall(groupCallOf(conversationId) ?? call)),
      },
    });
  }
}
