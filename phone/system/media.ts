import { randomUUID } from 'node:crypto';
import { MediaStreamTrack, type RTCDataChannel, type RTCPeerConnection, type RTCRtpTransceiver } from 'werift';
import { newConnection } from '../../local-site/rooms/member';
import type { Part, System } from './system';

type Description = { type: 'offer' | 'answer'; sdp: string };
type Source = {
  type?: 'audio' | 'video';
  trackId?: string;
  init?: { direction?: 'sendrecv' | 'sendonly' | 'recvonly' };
};
type Connection = { id: number; peer: RTCPeerConnection; channels: Map<string, RTCDataChannel>; told: Set<unknown> };

const PARAMETERS = {
  transactionId: '',
  rtcp: { cname: '', reducedSize: true },
  encodings: [],
  codecs: [],
  headerExtensions: [],
};
const nothing = () => {};
const done = async () => null;

/** The connections of calls and meetings. They are real ones, on which nobody says anything. */
export class Media {
  private readonly connections = new Map<number, Connection>();
  private readonly tracks = new Map<string, MediaStreamTrack>();

  constructor(private readonly system: System) {}

  end() {
    for (const { peer } of this.connections.values()) void peer.close();
  }

  module(): Part {
    return {
      ...this.negotiation(),
      ...this.sound(),
      addListener: nothing,
      removeListeners: nothing,
      createDataChannel: (id: number, label: string, options: Part) => {
        const connection = this.connectionOf(id);
        return this.watch(connection, connection.peer.createDataChannel(label, options));
      },
      dataChannelSend: (id: number, tag: string, data: string, type: string) =>
        this.channelOf(id, tag).send(type === 'text' ? data : Buffer.from(data, 'base64')),
      dataChannelClose: (id: number, tag: string) => this.channelOf(id, tag).close(),
      dataChannelDispose: nothing,
    };
  }

  private connectionOf(id: number): Connection {
    const connection = this.connections.get(id);
    if (!connection) throw this.system.error('E_INVALID', `No connection ${id}`);
    return connection;
  }

  private channelOf = (id: number, tag: string) => this.connectionOf(id).channels.get(tag)!;

  private sideOf = (id: number, transceiver: string) =>
    this.connectionOf(id)
      .peer.getTransceivers()
      .find((one) => String(one.id) === transceiver)!;

  private open(id: number) {
    const peer = newConnection();
    const connection = { id, peer, channels: new Map(), told: new Set() };
    const tell = (event: string, data: Part) => this.system.tell(`peerConnection${event}`, { pcId: id, ...data });
    const sdp = () => ({ type: peer.localDescription?.type, sdp: peer.localDescription?.sdp });
    this.connections.set(id, connection);
    peer.connectionStateChange.subscribe((connectionState) => tell('StateChanged', { connectionState }));
    peer.iceConnectionStateChange.subscribe((iceConnectionState) =>
      tell('IceConnectionChanged', { iceConnectionState }),
    );
    peer.iceGatheringStateChange.subscribe((iceGatheringState) =>
      tell('IceGatheringChanged', { iceGatheringState, sdp: sdp() }),
    );
    peer.signalingStateChange.subscribe((signalingState) => tell('SignalingStateChanged', { signalingState }));
    peer.onNegotiationneeded.subscribe(() => tell('OnRenegotiationNeeded', {}));
    peer.onIceCandidate.subscribe(
      (candidate) => candidate && tell('GotICECandidate', { candidate: candidate.toJSON(), sdp: sdp() }),
    );
    peer.onDataChannel.subscribe((channel) =>
      tell('DidOpenDataChannel', { dataChannel: this.watch(connection, channel) }),
    );
    return true;
  }

  private watch({ id, channels }: Connection, channel: RTCDataChannel): Part {
    const reactTag = randomUUID();
    channels.set(reactTag, channel);
    channel.stateChanged.subscribe((state) =>
      this.system.tell('dataChannelStateChanged', { reactTag, id: channel.id, state }),
    );
    channel.onMessage.subscribe((message) => {
      const isText = typeof message === 'string';
      const data = isText ? message : message.toString('base64');
      this.system.tell('dataChannelReceiveMessage', { reactTag, type: isText ? 'text' : 'binary', data });
    });
    const { label, ordered, protocol, negotiated, readyState } = channel;
    return { peerConnectionId: id, reactTag, label, id: channel.id ?? -1, ordered, protocol, negotiated, readyState };
  }

  /** What a side sends and receives, as the app's half knows it. */
  private describe({ id, peer }: Connection, transceiver: RTCRtpTransceiver) {
    const trackOf = (track?: MediaStreamTrack | null) =>
      track && {
        id: track.uuid,
        kind: track.kind,
        enabled: true,
        readyState: 'live',
        remote: track.remote,
        peerConnectionId: id,
      };
    const side = { id: String(transceiver.id), peerConnectionId: id, rtpParameters: PARAMETERS };
    const { mid = null, direction, currentDirection, sender, receiver, stopped: isStopped } = transceiver;
    return {
      transceiverOrder: peer.getTransceivers().indexOf(transceiver),
      sender: { ...side, track: trackOf(sender.track) },
      transceiver: {
        ...{ id: side.id, peerConnectionId: id, mid, direction, currentDirection, isStopped },
        sender: { ...side, track: trackOf(sender.track) },
        receiver: { ...side, track: trackOf(receiver.track) },
      },
    };
  }

  private add(connection: Connection, { type, trackId, init }: Source) {
    const source = trackId ? this.tracks.get(trackId)! : type!;
    const transceiver = connection.peer.addTransceiver(source, { direction: init?.direction ?? 'sendrecv' });
    connection.told.add(transceiver);
    return this.describe(connection, transceiver);
  }

  /** What every step of a negotiation answers. */
  private state(connection: Connection, { type, sdp }: Partial<Description>) {
    const all = connection.peer.getTransceivers();
    const fresh = all.filter((one) => !connection.told.has(one));
    for (const one of fresh) connection.told.add(one);
    const transceiversInfo = all.map(({ id, mid, currentDirection, stopped: isStopped }) => {
      const parameters = { senderRtpParameters: PARAMETERS, receiverRtpParameters: PARAMETERS };
      return { transceiverId: String(id), mid, currentDirection, isStopped, ...parameters };
    });
    return {
      sdpInfo: { type, sdp },
      newTransceivers: fresh.map((one) => this.describe(connection, one)),
      transceiversInfo,
    };
  }

  private negotiation(): Part {
    const step =
      (work: (peer: RTCPeerConnection, given: never) => Promise<unknown>) => async (id: number, given: never) => {
        const connection = this.connectionOf(id);
        return this.state(connection, ((await work(connection.peer, given)) ?? {}) as Description);
      };
    return {
      peerConnectionInit: (_: Part, id: number) => this.open(id),
      peerConnectionSetConfiguration: nothing,
      peerConnectionCreateOffer: step((peer) => peer.createOffer()),
      peerConnectionCreateAnswer: step((peer) => peer.createAnswer()),
      peerConnectionSetLocalDescription: step(async (peer, given) => {
        await peer.setLocalDescription(given);
        return peer.localDescription;
      }),
      peerConnectionSetRemoteDescription: step(async (peer, given) => {
        await peer.setRemoteDescription(given);
        return peer.remoteDescription;
      }),
      peerConnectionAddICECandidate: async (id: number, candidate: never) => {
        const { peer } = this.connectionOf(id);
        await peer.addIceCandidate(candidate);
        return peer.remoteDescription && { type: peer.remoteDescription.type, sdp: peer.remoteDescription.sdp };
      },
      peerConnectionAddTrack: (id: number, trackId: string) => this.add(this.connectionOf(id), { trackId }),
      peerConnectionAddTransceiver: (id: number, source: Source) => this.add(this.connectionOf(id), source),
      peerConnectionRemoveTrack: (id: number, sender: string) => {
        this.connectionOf(id).peer.removeTrack(this.sideOf(id, sender).sender);
      },
      transceiverSetDirection: async (id: number, transceiver: string, direction: 'inactive') =>
        this.sideOf(id, transceiver).setDirection(direction),
      peerConnectionGetStats: async () => '[]',
      peerConnectionClose: (id: number) => void this.connectionOf(id).peer.close(),
      peerConnectionDispose: (id: number) => void this.connections.delete(id),
    };
  }

  private sound(): Part {
    return {
      enumerateDevices: (answer: (devices: Part[]) => void) => answer([]),
      getUserMedia: ({ audio }: Part, answer: (id: string, tracks: Part[]) => void) => {
        const track = new MediaStreamTrack({ kind: audio ? 'audio' : 'video' });
        this.tracks.set(track.uuid, track);
        const { uuid: id, kind } = track;
        answer(randomUUID(), [{ id, kind, enabled: true, readyState: 'live', remote: false, peerConnectionId: -1 }]);
      },
      mediaStreamCreate: nothing,
      mediaStreamRelease: nothing,
      mediaStreamAddTrack: nothing,
      mediaStreamRemoveTrack: nothing,
      mediaStreamTrackRelease: nothing,
      mediaStreamTrackSetEnabled: nothing,
      senderReplaceTrack: done,
      senderSetParameters: async () => PARAMETERS,
      senderGetStats: async () => '[]',
      receiverGetStats: async () => '[]',
    };
  }
}
