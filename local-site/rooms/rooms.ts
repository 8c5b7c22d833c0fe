import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { type WebSocket, WebSocketServer } from 'ws';
import type { CallRoomDto } from '@/contracts/calls';
import type { Person } from '../enterprise';
import { type Call, notFound, urlOf } from '../http';
import type { Site } from '../site';
import type { Guest, LEAVE, Member } from './member';

const HOUR_MS = 3_600_000;
/** How long somebody whose line broke still counts as there. */
const RETURN_MS = 5000;
const SPEAKING_MS = 300;

/** Loaded for the first guest: most runs of this site have no call. */
const protocol = () => require('./member') as typeof import('./member');

const tokenOf = (guest: Guest) => `x.${Buffer.from(JSON.stringify(guest)).toString('base64url')}.x`;
const guestOf = (token: string | null): Guest =>
  JSON.parse(Buffer.from(token?.split('.')[1] ?? '', 'base64url').toString());

/**
 * The media server of calls and meetings: real sound and shared screens go through it. A room is there as long as
 * somebody is in it.
 */
export class Rooms {
  private readonly members = new Set<Member>();
  private readonly sockets = new WebSocketServer({ noServer: true });
  private speaking: ReturnType<typeof setInterval> | undefined;

  constructor({ on, realtime }: Site) {
    realtime.http.on('upgrade', (request, socket, head) => this.receive(request, socket, head));
    // Without a connection the client asks here for the reason. The phone's tries the newer way first.
    for (const way of ['/rtc', '/rtc/v1'])
      on(`GET ${way}/validate`, { page: true, open: 'always' }, () => {
        throw notFound();
      });
  }

  /** What lets a person into a room; the others see the attributes. */
  access({ origin }: Pick<Call, 'origin'>, room: string, { id, name }: Person, attributes = {}): CallRoomDto {
    return {
      url: origin.replace(/^http/, 'ws'),
      token: tokenOf({ room, identity: id, name, attributes }),
      roomName: room,
      expiresAt: new Date(Date.now() + HOUR_MS).toISOString(),
    };
  }

  in(room: string): Member[] {
    return [...this.members].filter((member) => member.room === room);
  }

  /** Sends one person, or everybody, out of a room. */
  empty(room: string, why: keyof typeof LEAVE = 'ended', employeeId?: string) {
    const leaving = this.in(room).filter(({ info }) => !employeeId || info.identity === employeeId);
    for (const member of leaving) member.leave(protocol().LEAVE[why]);
  }

  close() {
    clearInterval(this.speaking);
    for (const member of this.members) member.leave();
    this.sockets.close();
  }

  private receive(request: IncomingMessage, socket: Duplex, head: Buffer) {
    const { pathname, searchParams } = urlOf(request);
    // The client then takes the older way, which this server knows.
    if (pathname === '/rtc/v1') socket.end('HTTP/1.1 404 Not Found\r\n\r\n');
    if (pathname === '/rtc')
      this.sockets.handleUpgrade(request, socket, head, (line) => this.admit(line, searchParams));
  }

  private admit(line: WebSocket, asked: URLSearchParams) {
    const { LeaveRequest_Action, Member, SignalRequest } = protocol();
    this.speaking ??= setInterval(() => {
      for (const member of this.members) member.tellSpeaking();
    }, SPEAKING_MS);
    const { room, ...guest } = guestOf(asked.get('access_token'));
    const known = [...this.members].find(({ info }) => info.sid === asked.get('sid'));
    const member = known ?? new Member(this.members, room, guest, line);
    member.socket = line;
    // What comes while somebody goes finds the connections closed.
    const tell = (error: unknown) => this.members.has(member) && console.error(error);
    line.on('message', (data: Buffer) => void member.hear(SignalRequest.fromBinary(data)).catch(tell));
    line.on('close', () => setTimeout(() => member.socket === line && member.leave(), RETURN_MS));
    if (known) member.send({ case: 'reconnect', value: {} as never });
    else if (asked.has('reconnect'))
      member.send({ case: 'leave', value: { action: LeaveRequest_Action.RECONNECT } as never });
    else member.join();
  }
}
