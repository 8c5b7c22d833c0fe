import { randomUUID } from 'node:crypto';
import type { MediaStreamTrack, RTCDataChannel, RTCPeerConnection, RTCRtpTransceiver } from 'werift';
import { newConnection } from '../../local-site/rooms/member';
import type { Part, System } from './system';

type Description = { type: string; sdp: string };

/** Nothing of it is changed here. */
export const PARAMETERS = {
  transactionId: '',
  rtcp: { cname: '', reducedSize: true },
  encodings: [],
  codecs: [],
  headerExtensions: [],
};

const trackOf = (track: MediaStreamTrack | null | undefined, peerConnectionId: number) =>
  track && {
    ...{ id: track.uuid, kind: track.kind, remote: track.remote, peerConnectionId },
    ...{ enabled: true, readyState: 'live' },
  };

/** One connection to a media room. It is a real one; the app's half only gets descriptions of what it holds. */
export class Connection {
  readonly peer: RTCPeerConnection = newConnection();
  readonly channels = new Map<string, RTCDataChannel>();
  private readonly told = new Set<RTCRtpTransceiver>();

  constructor(
    private readonly system: System,
    private readonly id: number,
  ) {
    const { peer } = this;
    const own = () => ({ type: peer.localDescription?.type, sdp: peer.localDescription?.sdp });
    peer.connectionStateChange.subscribe((connectionState) => this.tell('StateChanged', { connectionState }));
    peer.iceConnectionStateChange.subscribe((state) =>
      this.tell('IceConnectionChanged', { iceConnectionState: state }),
    );
    peer.iceGatheringStateChange.subscribe((state) =>
      this.tell('IceGatheringChanged', { iceGatheringState: state, sdp: own() }),
    );
    peer.signalingStateChange.subscribe((signalingState) => this.tell('SignalingStateChanged', { signalingState }));
    peer.onNegotiationneeded.subscribe(() => this.tell('OnRenegotiationNeeded'));
    peer.onIceCandidate.subscribe((found) => {
      if (found) this.tell('GotICECandidate', { candidate: found.toJSON(), sdp: own() });
    });
    peer.onDataChannel.subscribe((channel) => this.tell('DidOpenDataChannel', { dataChannel: this.hear(channel) }));
    peer.onTrack.subscribe((track) => this.tellTrack(track));
  }

  side = (id: string): RTCRtpTransceiver => this.peer.getTransceivers().find((one) => String(one.id) === id)!;

  add(source: MediaStreamTrack | 'audio' | 'video', direction: 'sendrecv' | 'sendonly' | 'recvonly' = 'sendrecv') {
    const side = this.peer.addTransceiver(source, { direction });
    this.told.add(side);
    return this.describe(side);
  }

  /** Passes on what comes through a channel, and describes it. */
  hear(channel: RTCDataChannel): Part {
    const reactTag = randomUUID();
    this.channels.set(reactTag, channel);
    channel.stateChanged.subscribe((state) =>
      this.system.tell('dataChannelStateChanged', { reactTag, id: channel.id, state }),
    );
    channel.onMessage.subscribe((message) => {
      const isText = typeof message === 'string';
      const data = isText ? message : message.toString('base64');
      this.system.tell('dataChannelReceiveMessage', { reactTag, type: isText ? 'text' : 'binary', data });
    });
    const { id, label, ordered, protocol, negotiated, readyState } = channel;
    return { peerConnectionId: this.id, reactTag, id: id ?? -1, label, ordered, protocol, negotiated, readyState };
  }

  /** What every step of a negotiation answers. */
  state(description: Description | null) {
    const all = this.peer.getTransceivers();
    const fresh = all.filter((one) => !this.told.has(one));
    for (const one of fresh) this.told.add(one);
    const transceiversInfo = all.map(({ id, mid, currentDirection, stopped: isStopped }) => ({
      ...{ transceiverId: String(id), mid, currentDirection, isStopped },
      ...{ senderRtpParameters: PARAMETERS, receiverRtpParameters: PARAMETERS },
    }));
    const sdpInfo = { type: description?.type, sdp: description?.sdp };
    return { sdpInfo, newTransceivers: fresh.map((one) => this.describe(one)), transceiversInfo };
  }

  private tell(event: string, data: Part = {}) {
    this.system.tell(`peerConnection${event}`, { pcId: this.id, ...data });
  }

  private tellTrack(track: MediaStreamTrack) {
    const side = this.peer.getTransceivers().find(({ receiver }) => receiver.tracks.includes(track));
    if (!side) return;
    const { transceiverOrder, transceiver } = this.describe(side);
    const streams = side.receiver.remoteStreamIds.map((streamId) => ({
      streamId,
      streamReactTag: randomUUID(),
      tracks: [],
    }));
    this.tell('OnTrack', { streams, transceiverOrder, transceiver, receiver: transceiver.receiver });
  }

  /** What a side sends and receives. */
  private describe(side: RTCRtpTransceiver) {
    const common = { id: String(side.id), peerConnectionId: this.id };
    const end = (track?: MediaStreamTrack | null) => ({
      ...common,
      track: trackOf(track, this.id),
      rtpParameters: PARAMETERS,
    });
    const { mid = null, direction, currentDirection, stopped: isStopped } = side;
    const [sender, receiver] = [end(side.sender.track), end(side.receiver.track)];
    return {
      transceiverOrder: this.peer.getTransceivers().indexOf(side),
      sender,
      transceiver: { ...common, mid, direction, currentDirection, isStopped, sender, receiver },
    };
  }
}
