import type { StoreApi } from 'zustand';
import type { CallDto, CallPartyDto } from '@/contracts/calls';
import type { MediaRoom } from '@/core/busy/call-media';
import { isMeetingCallActive } from '@/core/busy/meeting-call';
import { isRecordingActive } from '@/core/busy/meeting-recording';
import { type CallEnd, IDLE_PHONE_CALL, type PhoneCallState } from '@/core/busy/phone-call';
import { ApiError } from '@/core/http/client';
import { createListeners } from '@/core/listeners';
import { disconnectSocket } from '@/core/socket/socket';
import { t, tText } from '@/i18n/locale';
import { getAppActivity } from '@/platform/app-state';
import { type CallOutput, selectCallOutput } from '@/platform/call-audio';
import { toast } from '@/ui';
import type { CallsApi } from '../calls-api';
import type { CallDeps } from '../engine/call-engine';
import { GroupCall } from '../engine/group-call';
import { PhoneCall } from '../engine/phone-call';
import { groupCallOf, remember } from '../group-calls.data';
import { callBlocker, hasCallAudio, isIncomingFor, yieldsTo } from '../rules/call-rules';
import { endCopy } from '../rules/endings';
import { isInGroupCall } from '../rules/group-rules';
import { callMicrophone, mayListenNow } from './call-microphone';
import { CallScreens } from './call-screens.data';
import { CallService } from './call-service';
import { callSound } from './call-sound';
import { stateOf, type VoiceCall } from './call-state';
import { CallTones } from './call-tones';

const TICK_MS = 1000;
const ENDED_KEPT = 50;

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
  private readonly underWay = new Set<Promise<unknown>>();
  private lingering: ReturnType<typeof setTimeout> | undefined;
  private ticking: ReturnType<typeof setInterval> | undefined;
  private readonly screens: CallScreens;

  constructor(private readonly device: CallDevice) {
    this.screens = new CallScreens(device.store, device.showScreen);
  }

  /** Why no call can begin now, as a text for `t`. */
  localCallBlocker(phoneCall = this.current?.active ?? false): string | null {
    return callBlocker({ phoneCall, meetingCall: isMeetingCallActive(), recording: isRecordingActive() });
  }

  hasEnded(callId: string): boolean {
    return this.endedIds.has(callId);
  }

  /** Rejects with what keeps the call from beginning; what happens later is told on its screen. */
  async startPhoneCall({ peer, conversationId }: { peer: CallPartyDto; conversationId: string | null }): Promise<void> {
    const microphone = await this.prepare();
    this.crossed = null;
    const call = this.adopt((deps) => PhoneCall.outgoing(deps, { peer, conversationId, microphone }));
    this.openPhoneCall();
    void call.dial(this.settled());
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

  private isInGroup({ id, conversationId }: { id?: string | null; conversationId?: string | null }): boolean {
    const { current } = this;
    return current instanceof GroupCall && current.active && current.isAbout({ id, conversationId });
  }

  private async beginGroupCall(create: (deps: CallDeps, microphone: boolean) => GroupCall) {
    const microphone = await this.prepare();
    const call = this.adopt((deps) => create(deps, microphone), 'speaker');
    this.openPhoneCall();
    void call.begin(this.settled());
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
    const reason = this.localCallBlocker(false);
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
    this.screens.open();
  }

  /** A screen of calls has come or gone. */
  noteCallScreen(isThere: boolean): void {
    this.screens.note(isThere);
  }

  /** Resolves when the site has heard all that the calls of this device told it. */
  async settled(): Promise<void> {
    while (this.underWay.size) await Promise.allSettled([...this.underWay]);
  }

  /** Makes a new call the current one. The last one's ending need not be read to its end. */
  private adopt<Call extends VoiceCall>(create: (deps: CallDeps) => Call, output?: CallOutput): Call {
    const transport = this.device.newTransport();
    const call: Call = create({
      api: this.device.api,
      transport,
      underWay: this.underWay,
      ...callSound(() => !call.active, this.device.store),
      setTone: (tone) => this.tones.set(call, tone),
      onChange: () => this.publish(call),
      onEnded: (end) => this.handleEnded(call, end),
      incomingInstead: () => this.findCrossed(),
      isBack: () => this.current !== call && this.isInGroup(call),
      isCounted: (group) => isInGroupCall(group, this.viewerId),
      yields: (mine) => this.crossed !== null && yieldsTo(mine, this.crossed),
    });
    clearTimeout(this.lingering);
    this.current = call;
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
    this.device.store.setState(stateOf(call, this.viewerId));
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
