import { randomUUID } from 'node:crypto';
import { MediaStreamTrack, type RTCPeerConnection } from 'werift';
import { Connection, PARAMETERS } from './connection';
import type { Part, System } from './system';

type Direction = 'sendrecv' | 'sendonly' | 'recvonly';
type Source = { type?: 'audio' | 'video'; trackId?: string; init?: { direction?: Direction } };
type Step = (peer: RTCPeerConnection, given: never) => Promise<{ type: string; sdp: string } | null>;

const nothing = () => {};

/** The media rooms of calls and meetings, in which this phone says nothing. */
export class Media {
  private readonly connections = new Map<number, Connection>();
  private readonly tracks = new Map<string, MediaStreamTrack>();

  constructor(private readonly system: System) {}

  end() {
    for (const { peer } of this.connections.values()) void peer.close();
  }

  module(): Part {
    return { addListener: nothing, removeListeners: nothing, ...this.negotiation(), ...this.sides(), ...this.sound() };
  }

  private of(id: number): Connection {
    const connection = this.connections.get(id);
    if (!connection) throw this.system.error('E_INVALID', `No connection ${id}`);
    return connection;
  }

  private negotiation(): Part {
    const step = (take: Step) => async (id: number, given: never) => {
      const connection = this.of(id);
      try {
        return connection.state(await take(connection.peer, given));
      } catch (error) {
        if (connection.peer.connectionState !== 'closed') throw error;
        // Whoever leaves a room that is still being set up leaves this behind. Android refuses it, and the room library
        // complains without being stopped by it.
        return new Promise(nothing);
      }
    };
    return {
      peerConnectionInit: (_: Part, id: number) => !!this.connections.set(id, new Connection(this.system, id)),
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
        const { peer } = this.of(id);
        await peer.addIceCandidate(candidate);
        return { type: peer.remoteDescription?.type, sdp: peer.remoteDescription?.sdp };
      },
      peerConnectionGetStats: async () => '[]',
      peerConnectionClose: (id: number) => void this.of(id).peer.close(),
      peerConnectionDispose: (id: number) => void this.connections.delete(id),
    };
  }

  private sides(): Part {
    const channel = (id: number, tag: string) => this.of(id).channels.get(tag)!;
    return {
      peerConnectionAddTrack: (id: number, track: string) => this.of(id).add(this.tracks.get(track)!),
      peerConnectionAddTransceiver: (id: number, { type, trackId, init }: Source) =>
        this.of(id).add(type ?? this.tracks.get(trackId!)!, init?.direction),
      peerConnectionRemoveTrack: (id: number, side: string) =>
        this.of(id).peer.removeTrack(this.of(id).side(side).sender),
      transceiverSetDirection: async (id: number, side: string, direction: Direction) =>
        this.of(id).side(side).setDirection(direction),
      createDataChannel: (id: number, label: string, options: Part) =>
        this.of(id).hear(this.of(id).peer.createDataChannel(label, options)),
      dataChannelSend: (id: number, tag: string, data: string, type: string) =>
        channel(id, tag).send(type === 'text' ? data : Buffer.from(data, 'base64')),
      dataChannelClose: (id: number, tag: string) => channel(id, tag).close(),
      dataChannelDispose: nothing,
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
      senderReplaceTrack: async () => null,
      senderSetParameters: async () => PARAMETERS,
      senderGetStats: async () => '[]',
      receiverGetStats: async () => '[]',
    };
  }
}
