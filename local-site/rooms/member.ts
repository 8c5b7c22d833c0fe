import {
  DisconnectReason,
  JoinResponse,
  LeaveRequest_Action,
  ParticipantInfo,
  ParticipantInfo_State,
  SignalRequest,
  SignalResponse,
  TrackInfo,
  TrackType,
} from '@livekit/protocol';
import {
  useAudioLevelIndication as audioLevelIndication,
  MediaStream,
  MediaStreamTrack,
  RTCPeerConnection,
  RTCRtpCodecParameters,
  useSdesMid as sdesMid,
} from 'werift';
import type { WebSocket } from 'ws';

export { LeaveRequest_Action, SignalRequest };

/** What a room's access token says of its owner. */
export type Guest = { room: string; identity: string; name: string; attributes: Record<string, string> };

type Message = NonNullable<ConstructorParameters<typeof SignalResponse>[0]>['message'];
type Published = { info: TrackInfo; track?: MediaStreamTrack; level: number };

const SPEECH_LEVEL = 0.6;
/** What `DisconnectReason` of the protocol calls the ends that a site brings about. */
export const LEAVE = {
  replaced: DisconnectReason.DUPLICATE_IDENTITY,
  lost: DisconnectReason.SERVER_SHUTDOWN,
  removed: DisconnectReason.PARTICIPANT_REMOVED,
  ended: DisconnectReason.ROOM_DELETED,
};

const newId = (kind: string) => kind + Math.random().toString(36).slice(2);

/** A connection that knows the kinds of sound and picture that people send here. */
export const newConnection = () =>
  new RTCPeerConnection({
    iceServers: [],
    // It asks one of the web otherwise, and waits for it wherever that stays silent.
    iceUseDefaultStunServer: false,
    headerExtensions: { audio: [sdesMid(), audioLevelIndication()], video: [sdesMid()] },
    codecs: {
      audio: [new RTCRtpCodecParameters({ mimeType: 'audio/opus', clockRate: 48000, channels: 2 })],
      video: [
        new RTCRtpCodecParameters({
          mimeType: 'video/VP8',
          clockRate: 90000,
          rtcpFeedback: [{ type: 'nack', parameter: 'pli' }],
        }),
      ],
    },
  });

/** Somebody in a media room. Speaks the room client's own protocol, and forwards what one sends to the others. */
export class Member {
  readonly info: ParticipantInfo;
  private readonly published: Published[] = [];
  /** What comes from this device, and what goes to it. */
  private readonly incoming = newConnection();
  private readonly outgoing = newConnection();
  /** What stops forwarding each track of the others to this device. */
  private readonly forwarded = new Map<string, () => void>();
  /** When the device has been sent what the connection holds now: it takes no way to a track that it doesn't know. */
  private readonly described = new Map<RTCPeerConnection, Promise<void>>();
  private offers = Promise.resolve();
  private answered = () => {};

  constructor(
    private readonly everybody: Set<Member>,
    readonly room: string,
    guest: Omit<Guest, 'room'>,
    public socket: WebSocket,
  ) {
    this.info = new ParticipantInfo({
      ...guest,
      sid: newId('PA_'),
      state: ParticipantInfo_State.ACTIVE,
      permission: { canPublish: true, canSubscribe: true },
    });
    this.incoming.onTrack.subscribe((track) => this.receive(track));
    for (const [target, connection] of [this.incoming, this.outgoing].entries()) {
      connection.onIceCandidate.subscribe(async (found) => {
        if (!found) return;
        await this.described.get(connection);
        this.send({ case: 'trickle', value: { candidateInit: JSON.stringify(found), target } as never });
      });
    }
  }

  get others(): Member[] {
    return [...this.everybody].filter((one) => one !== this && one.room === this.room);
  }

  send(message: Message) {
    this.socket.send(new SignalResponse({ message }).toBinary());
  }

  /** Shows everybody in the room what is known of this one now, attributes included. */
  tell(whom: Member[] = [this, ...this.others]) {
    for (const one of whom) one.send({ case: 'update', value: { participants: [this.info] } as never });
  }

  tellSpeaking() {
    const level = Math.max(0, ...this.published.map(({ info, level }) => (info.muted ? 0 : level)));
    const speaker = { sid: this.info.sid, level, active: level > SPEECH_LEVEL };
    for (const one of [this, ...this.others])
      one.send({ case: 'speakersChanged', value: { speakers: [speaker] } as never });
  }

  join() {
    for (const one of this.others) if (one.info.identity === this.info.identity) one.leave(LEAVE.replaced);
    const value = new JoinResponse({
      room: { sid: this.room, name: this.room },
      participant: this.info,
      otherParticipants: this.others.map(({ info }) => info),
      pingInterval: 10,
      pingTimeout: 30,
      serverVersion: '1.9.0',
      serverInfo: { version: '1.9.0', protocol: 15 },
    });
    this.send({ case: 'join', value });
    this.everybody.add(this);
    // Before the device has taken in who it is, it would take itself for somebody else.
    this.tell(this.others);
    for (const one of this.others)
      for (const { info, track } of one.published) if (track) this.forward(one, info, track);
  }

  /** With a reason the device is told to go. */
  leave(reason?: DisconnectReason) {
    if (!this.everybody.has(this)) return;
    if (reason !== undefined)
      this.send({ case: 'leave', value: { reason, action: LeaveRequest_Action.DISCONNECT } as never });
    this.info.state = ParticipantInfo_State.DISCONNECTED;
    this.tell();
    for (const one of this.others) for (const { info } of this.published) one.forwarded.get(info.sid)?.();
    for (const stop of this.forwarded.values()) stop();
    this.everybody.delete(this);
    void this.incoming.close();
    void this.outgoing.close();
  }

  async hear({ message }: SignalRequest) {
    switch (message.case) {
      case 'offer': {
        await this.incoming.setRemoteDescription({ type: 'offer', sdp: message.value.sdp });
        this.takeBack();
        return this.describe(this.incoming, async () => {
          await this.incoming.setLocalDescription(await this.incoming.createAnswer());
          const sdp = this.incoming.localDescription?.sdp;
          this.send({ case: 'answer', value: { type: 'answer', sdp, id: message.value.id } as never });
        });
      }
      case 'answer':
        await this.outgoing.setRemoteDescription({ type: 'answer', sdp: message.value.sdp });
        return this.answered();
      case 'trickle':
        return (message.value.target ? this.outgoing : this.incoming).addIceCandidate(
          JSON.parse(message.value.candidateInit),
        );
      case 'addTrack': {
        const { cid, type, source, muted, width, height } = message.value;
        const info = new TrackInfo({ sid: newId('TR_'), type, source, muted, width, height });
        this.published.push({ info, level: 0 });
        return this.send({ case: 'trackPublished', value: { cid, track: info } as never });
      }
      case 'mute':
        for (const { info } of this.published) if (info.sid === message.value.sid) info.muted = message.value.muted;
        return this.tell();
      case 'pingReq': {
        const { timestamp: lastPingTimestamp } = message.value;
        return this.send({ case: 'pongResp', value: { lastPingTimestamp, timestamp: BigInt(Date.now()) } as never });
      }
      case 'leave':
        return this.leave();
    }
  }

  private receive(track: MediaStreamTrack) {
    const type = track.kind === 'audio' ? TrackType.AUDIO : TrackType.VIDEO;
    const known = this.published.find((one) => !one.track && one.info.type === type);
    if (!known) return;
    known.track = track;
    this.info.tracks.push(known.info);
    this.tell();
    track.onReceiveRtp.subscribe((_, extensions) => {
      const heard = extensions?.['urn:ietf:params:rtp-hdrext:ssrc-audio-level'] as { level?: number } | undefined;
      known.level = Math.max(known.level * 0.95, 1 - (heard?.level ?? 127) / 127);
    });
    for (const one of this.others) one.forward(this, known.info, track);
  }

  /** A track that the device no longer offers has ended, such as a screen that is shared no more. */
  private takeBack() {
    // Seen from here, so that what the device sends is received.
    const received = this.incoming.getTransceivers().filter(({ offerDirection }) => offerDirection.includes('recv'));
    const offered = new Set(received.flatMap(({ receiver }) => receiver.tracks));
    const ended = this.published.filter(({ track }) => track && !offered.has(track));
    if (!ended.length) return;
    for (const one of ended) {
      this.published.splice(this.published.indexOf(one), 1);
      for (const other of this.others) other.forwarded.get(one.info.sid)?.();
    }
    this.info.tracks = this.info.tracks.filter(({ sid }) => this.published.some(({ info }) => info.sid === sid));
    this.tell();
  }

  private forward(owner: Member, { sid }: TrackInfo, track: MediaStreamTrack) {
    const copy = new MediaStreamTrack({ kind: track.kind });
    // The client reads from the stream's id whose track it is.
    const streams = [new MediaStream({ id: `${owner.info.sid}|${sid}` })];
    const { sender } = this.outgoing.addTransceiver(copy, { direction: 'sendonly', streams });
    const { unSubscribe } = track.onReceiveRtp.subscribe((packet) => {
      const own = packet.clone();
      // With those of its owner a browser drops it.
      own.header.extensions = [];
      copy.writeRtp(own);
    });
    const receiver = owner.incoming.getTransceivers().find((one) => one.receiver.tracks.includes(track))?.receiver;
    // Whoever comes later sees nothing before the next whole picture.
    const askForPicture = () => track.kind === 'video' && track.ssrc && receiver?.sendRtcpPLI(track.ssrc);
    const timer = setInterval(askForPicture, 1000);
    this.forwarded.set(sid, () => {
      this.forwarded.delete(sid);
      unSubscribe();
      clearInterval(timer);
      this.outgoing.removeTrack(sender);
    });
    this.offers = this.offers.then(() => this.offer()).catch(() => {});
  }

  /** One at a time: the next waits for the device's answer. */
  private async offer() {
    const answer = new Promise<void>((done) => {
      this.answered = done;
    });
    await this.describe(this.outgoing, async () => {
      await this.outgoing.setLocalDescription(await this.outgoing.createOffer());
      this.send({ case: 'offer', value: { type: 'offer', sdp: this.outgoing.localDescription?.sdp } as never });
    });
    await answer;
  }

  private describe(connection: RTCPeerConnection, tell: () => Promise<void>): Promise<void> {
    const told = tell();
    this.described.set(
      connection,
      told.catch(() => {}),
    );
    return told;
  }
}
