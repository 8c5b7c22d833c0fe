import type { Server as HttpServer } from 'node:http';
import { Server } from 'socket.io';
import { ClientEvent, rooms, type ServerEvent } from '@/contracts/realtime';
import { CLIENT_EVENT, RT_NAMESPACE, SERVER_EVENT } from '@/contracts/socket';

type Gate = { ownerOf: (token: unknown) => string | null; refused: () => boolean };

/** The live side of the site. A person's events reach every device that the person is connected with. */
export function startRealtime(http: HttpServer, gate: Gate) {
  const server = new Server(http, { path: '/socket.io', cors: { origin: '*' } });
  const namespace = server.of(RT_NAMESPACE);
  const presence = new Set<(employeeId: string, online: boolean) => void>();

  const isOnline = (employeeId: string) => (namespace.adapter.rooms.get(rooms.user(employeeId))?.size ?? 0) > 0;

  namespace.use((socket, next) => {
    const employeeId = gate.refused() ? null : gate.ownerOf(socket.handshake.auth.token);
    if (!employeeId) return next(new Error('UNAUTHENTICATED'));
    socket.data.employeeId = employeeId;
    next();
  });
  namespace.on('connection', (socket) => {
    const { employeeId } = socket.data as { employeeId: string };
    const cameOnline = !isOnline(employeeId);
    void socket.join(rooms.user(employeeId));
    if (cameOnline) for (const listener of presence) listener(employeeId, true);
    socket.on(CLIENT_EVENT, (message: unknown) => {
      const event = ClientEvent.safeParse(message).data;
      if (!event) return;
      const room = 'meetingId' in event ? rooms.meeting(event.meetingId) : rooms.conversation(event.conversationId);
      void (event.type.endsWith('.join') ? socket.join(room) : socket.leave(room));
    });
    socket.on('disconnect', () => {
      if (!isOnline(employeeId)) for (const listener of presence) listener(employeeId, false);
    });
  });

  return {
    /** For what speaks another protocol on the same port. */
    http,
    isOnline,
    onPresence: (listener: (employeeId: string, online: boolean) => void) => void presence.add(listener),
    /** Reaches some people wherever they are, or everyone connected. */
    send(event: ServerEvent, employeeIds: string[] | null) {
      if (employeeIds === null) namespace.emit(SERVER_EVENT, event);
      else if (employeeIds.length) namespace.to(employeeIds.map(rooms.user)).emit(SERVER_EVENT, event);
    },
    /** Reaches whoever has the room's object on screen, such as `rooms.meeting(id)`. */
    sendToRoom: (event: ServerEvent, room: string) => void namespace.to(room).emit(SERVER_EVENT, event),
    /** Calls the listener with every socket of a signed-in person, for protocols of their own such as dictation. */
    onSocket: (listener: (socket: Parameters<Parameters<typeof namespace.on>[1]>[0], employeeId: string) => void) =>
      void namespace.on('connection', (socket) => listener(socket, socket.data.employeeId)),
    drop: () => void namespace.disconnectSockets(true),
    close: () => {
      http.closeAllConnections();
      return server.close();
    },
  };
}

export type Realtime = ReturnType<typeof startRealtime>;
