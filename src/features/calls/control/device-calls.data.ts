import type { StoreApi } from 'zustand';
import type { CallDto, CallPartyDto } from '@/contracts/calls';
import type { MediaRoom } from '@/core/busy/call-media';
import { isMeetingCallActive } from '@/core/busy/meeting-call';
import { isRecordingActive } from '@/core/busy/meeting-recording';
import { type CallEnd, IDLE_PHONE_CALL, type PhoneCallState } from '@/core/busy/phone-call';
import { ApiError } from '@/core/http/client';
import { createListeners } from '@/core/listeners';
import { inAudioOrder } from '@/core/media-room/audio-order';
import { disconnectSocket } from '@/core/socket/socket';
import { t, tText } from '@/i18n/locale';
import { getAppActivity } from '@/platform/app-state';
import { type CallOutput, selectCallOutput, startCallAudio, stopCallAudio } from '@/platform/call-audio';
import { toast } from '@/ui';
import type { CallsApi } from '../calls-api';
import type { CallDeps } from '../engine/call-engine';
import { GroupCall } from '../engine/group-call';
import { PhoneCall } from '../engine/phone-call';
import { groupCallOf, remember } from '../group-calls.data';
import { callBlocker, hasCallAudio, isIncomingFor, yieldsTo } from '../rules/call-rules';
import { endCopy } from '../rules/endings';
import { groupFaces } from '../rules/group-rules';
import { callMicrophone, mayListenNow } from './call-microphone';
import { CallService } from './call-service';
import { CallTones } from './call-tones';

const TICK_MS = 1000;
/** How long the screen of a call may take to open. */
const SCREEN_GRACE_MS = 1500;
const ENDED_KEPT = 50;
/** Stands in an address for a call that the site doesn't know yet. */
const DIALING_ID = 'dialing';

export type VoiceCall = PhoneCall | GroupCall;

/** What differs between the devices of a test. */
export type CallDevice = {
  api: CallsApi;
  store: Pick<StoreApi<PhoneCallState>, 'getState' | 'setState'>;
  newTransport: () => CallDeps['transport'] & { room: MediaRoom };
  showScreen: (callId: string) => void;
};

type GroupToJoin = { id: string; conversationId?: string | null; conversationName?: string | null };

/** The one voice call of this device: begins it, shows it in the store, and sees to its end. */
export class DeviceCalls {
  /** For whom calls are handled; null while they are not. */
  viewerId: string | null = null;
  /** Also one that is over, as long as its screen says so. */
  current: VoiceCall | null = null;
  /** The other one's call, which came while mine to them rang. */
  crossed: CallDto | null = null;
  answering: VoiceCall | null = null;
  readonly tones = new CallTones();
  private readonly over = createListeners<VoiceCall>();
  readonly onOver = this.over.add;
  private readonly service = new CallService();
  private readonly endedIds = new Set<string>();
  private previous: VoiceCall | null = null;
  private lingering: ReturnType<typeof setTimeout> | undefined;
  private ticking: ReturnType<typeof setInterval> | undefined;
  private screens = 0;

  constructor(private readonly device: CallDevice) {}

  /** Why no call can begin now, as a text for `t`. */
  localCallBlocker(): string | null {
    const phoneCall = this.current?.active ?? false;
    return callBlocker({ phoneCall, meetingCall: isMeetingCallActive(), recording: isRecordingActive() });
  }

  hasEnded(callId: string): boolean {
    return this.endedIds.has(callId);
  }

  /** Rejects with what keeps the call from beginning; what happens later is told on its screen. */
  async startPhoneCall({ peer, conversationId }: { peer: CallPartyDto; conversationId: string | null }): Promise<void> {
    const microphone = await this.prepare();
    this.crossed = null;
    const previous = this.previous?.settled();
    const call = this.adopt((deps) => PhoneCall.outgoing(deps, { peer, conversationId, microphone }));
    this.openPhoneCall();
    void call.dial(previous);
  }

  async startGroupCall({ conversationId, name }: { conversationId: string; name: string }): Promise<void> {
    const live = groupCallOf(conversationId);
    if (live) return this.joinGroupCall(live);
    if (this.isInGroup({ conversationId })) return this.openPhoneCall();
    await this.beginGroupCall((deps, microphone) => GroupCall.start(deps, { conversationId, name, microphone }));
  }

  async joinGroupCall({ id, conversationId, conversationName }: GroupToJoin): Promise<void> {
    if (this.isInGroup({ id, conversationId })) return this.openPhoneCall();
    const name = conversationName ?? groupCallOf(conversationId)?.conversationName ?? '';
    const group = { id, name, conversationId: conversationId ?? '' };
    await this.beginGroupCall((deps, microphone) => GroupCall.joining(deps, group, microphone));
  }

  private isInGroup({ id, conversationId }: { id?: string; conversationId?: string | null }): boolean {
    const { current } = this;
    if (!(current instanceof GroupCall) || !current.active) return false;
    return id && current.id ? current.id === id : current.conversationId === conversationId;
  }

  private async beginGroupCall(create: (deps: CallDeps, microphone: boolean) => GroupCall) {
    const microphone = await this.prepare();
    const previous = this.previous?.settled();
    const call = this.adopt((deps) => create(deps, microphone), 'speaker');
    this.openPhoneCall();
    void call.begin(previous);
  }

  /** Asks for the microphone, and whether anything else has begun meanwhile. */
  private async prepare(): Promise<boolean> {
    this.refuseWhileBusy();
    const microphone = await callMicrophone();
    this.refuseWhileBusy();
    return microphone;
  }

  private refuseWhileBusy() {
    const reason = this.localCallBlocker();
    if (reason) throw new ApiError('BUSY', t(reason), 409);
  }

  /** Lets a call ring here, unless the user could not take it. */
  presentIncoming(ringing: CallDto): void {
    const isKnown = this.hasEnded(ringing.id) || this.current?.id === ringing.id;
    if (!this.viewerId || isKnown || this.localCallBlocker() || getAppActivity() !== 'active') return;
    if (this.crossed?.id === ringing.id) this.crossed = null;
    const call = this.adopt((deps) => PhoneCall.incoming(deps, ringing));
    call.ring();
    this.openPhoneCall();
  }

  async answerPhoneCall(): Promise<void> {
    const call = this.current;
    if (!(call instanceof PhoneCall) || call.phase !== 'incoming' || this.answering === call) return;
    const reason = callBlocker({
      phoneCall: false,
      meetingCall: isMeetingCallActive(),
      recording: isRecordingActive(),
    });
    if (reason) return toast(t(reason), 'error');
    this.answering = call;
    // The phone may first ask for the microphone.
    this.tones.set(call, null);
    const microphone = await callMicrophone();
    if (this.current === call) await call.answer(microphone);
    if (this.answering === call) this.answering = null;
  }

  declinePhoneCall(): void {
    if (this.current instanceof PhoneCall) this.current.decline();
  }

  hangUpPhoneCall(): void {
    this.current?.hangUp();
  }

  async setPhoneCallMuted(muted: boolean): Promise<void> {
    await this.current?.setMuted(muted);
  }

  async setPhoneCallOutput(output: CallOutput): Promise<void> {
    this.device.store.setState({ output });
    if (hasCallAudio(this.device.store.getState().phase)) await selectCallOutput(output).catch(() => {});
  }

  setCallTranscriptOpen(transcriptOpen: boolean): void {
    this.device.store.setState({ transcriptOpen });
  }

  /** The user may have allowed the microphone in the system's settings. */
  async retryPhoneCallMicrophone(): Promise<void> {
    const call = this.current;
    if (!call?.active || !call.answered || call.micAvailable) return;
    if ((await mayListenNow()) && this.current === call) await call.retryMicrophone();
  }

  /** Shows the current call, unless it shows already. */
  openPhoneCall(): void {
    const { store, showScreen } = this.device;
    const { screenVisible, callId } = store.getState();
    if (screenVisible) return;
    store.setState({ screenVisible: true });
    showScreen(callId ?? DIALING_ID);
    setTimeout(() => {
      if (this.screens === 0) store.setState({ screenVisible: false });
    }, SCREEN_GRACE_MS);
  }

  /** Counts the screens of calls that are there, whatever covers them. */
  noteCallScreen(isThere: boolean): void {
    this.screens = Math.max(0, this.screens + (isThere ? 1 : -1));
  }

  /** Resolves when the site has heard all that the last call told it. */
  async settled(): Promise<void> {
    await this.previous?.settled();
  }

  /** Makes a new call the current one. The last one's ending need not be read to its end. */
  private adopt<Call extends VoiceCall>(create: (deps: CallDeps) => Call, output?: CallOutput): Call {
    const transport = this.device.newTransport();
    let hasAudio = false;
    const call: Call = create({
      api: this.device.api,
      transport,
      startAudio: () =>
        inAudioOrder(async () => {
          if (!call.active) return;
          hasAudio = true;
          await startCallAudio(this.device.store.getState().output);
        }),
      stopAudio: () =>
        inAudioOrder(async () => {
          // A meeting goes on with the same sound.
          if (hasAudio && !isMeetingCallActive()) await stopCallAudio();
          hasAudio = false;
        }),
      setTone: (tone) => this.tones.set(call, tone),
      onChange: () => this.publish(call),
      onEnded: (end) => this.handleEnded(call, end),
      incomingInstead: () => this.findCrossed(),
      yields: (mine) => this.crossed !== null && yieldsTo(mine, this.crossed),
    });
    clearTimeout(this.lingering);
    this.current = call;
    this.previous = call;
    this.reset({ room: transport.room, ...(output && { output }) });
    this.publish(call);
    clearInterval(this.ticking);
    this.ticking = setInterval(() => this.current?.tick(), TICK_MS);
    return call;
  }

  private reset(state: Partial<PhoneCallState> = {}) {
    const { screenVisible } = this.device.store.getState();
    this.device.store.setState({ ...IDLE_PHONE_CALL, screenVisible, ...state }, true);
  }

  private publish(call: VoiceCall) {
    if (call !== this.current) return;
    const { phase, mode, direction, id, peer, answeredAt, muted, micAvailable, micWanted, peerAway, end } = call;
    const group = call instanceof GroupCall ? call : null;
    this.device.store.setState({
      ...{ phase, mode, direction, peer, answeredAt, muted, micAvailable, micWanted, peerAway, end },
      callId: id,
      conversationId: call.call?.conversationId ?? (call.conversationId || null),
      groupName: group?.groupName ?? null,
      faces: group ? groupFaces(group.call?.participants ?? [], group.inRoom, this.viewerId) : [],
    });
    this.service.follow(call);
  }

  private handleEnded(call: VoiceCall, end: CallEnd) {
    if (call !== this.current) return;
    clearInterval(this.ticking);
    this.service.release(call);
    if (call.id) remember(this.endedIds, call.id, ENDED_KEPT);
    if (end.kind === 'crossed') this.makeWay(call);
    else this.tellEnd(call, end);
    if (getAppActivity() === 'background' && !this.current?.active) disconnectSocket();
    this.over.call(call);
  }

  /** The other one's call takes the place of mine, as if it had been there all along. */
  private makeWay(call: VoiceCall) {
    const { crossed } = this;
    this.crossed = null;
    if (crossed && isIncomingFor(crossed, this.viewerId)) this.presentIncoming(crossed);
    this.clear(call);
  }

  private tellEnd(call: VoiceCall, end: CallEnd) {
    const { text, params, message, lingerMs, isOwnDoing, tone } = endCopy(end);
    if (this.device.store.getState().screenVisible) {
      this.lingering = setTimeout(() => this.clear(call), lingerMs);
      return;
    }
    if (!isOwnDoing) toast(message ? tText(message) : t(text, params), tone);
    this.clear(call);
  }

  private clear(call: VoiceCall) {
    if (this.current !== call) return;
    this.current = null;
    this.reset();
  }

  /** Whether somebody calls here, whose call then takes the place of mine. */
  private async findCrossed(): Promise<boolean> {
    const isRinging = (call: CallDto) => isIncomingFor(call, this.viewerId) && !this.hasEnded(call.id);
    if (!this.crossed || !isRinging(this.crossed))
      this.crossed = (await this.device.api.active()).find(isRinging) ?? null;
    return this.crossed !== null;
  }
}
