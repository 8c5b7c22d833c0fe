import { CallDto, CallJoinDto, CallRoomDto, CallTranscriptDto } from '@/contracts/calls';
import { listOf } from '@/contracts/list-of';
import { api, CLIENT, pathId } from '@/core/http/client';

const client = CLIENT;

/** All that the app asks and tells the site about calls. */
export const callsApiOver = ({ get, post }: Pick<typeof api, 'get' | 'post'>) => {
  const act = (id: string, way: string, body = {}) => post(`/calls/${pathId(id)}/${way}`, body);
  return {
    start: async (calleeId: string, conversationId?: string) =>
      CallJoinDto.parse(await post('/calls', { calleeId, conversationId, client })),
    answer: async (id: string) => CallJoinDto.parse(await act(id, 'answer', { client })),
    decline: (id: string) => act(id, 'decline'),
    hangup: (id: string) => act(id, 'hangup'),
    /** Fresh access to the room of a call that one is in. */
    token: async (id: string) => {
      const { room } = Object(await act(id, 'token', { client })) as { room?: unknown };
      return CallRoomDto.parse(room);
    },
    startGroup: async (conversationId: string) =>
      CallJoinDto.parse(await post('/calls/group', { conversationId, client })),
    join: async (id: string) => CallJoinDto.parse(await act(id, 'join', { client })),
    leave: (id: string) => act(id, 'leave'),
    get: async (id: string) => get(`/calls/${pathId(id)}`, () => CallDto),
    /** The calls that the user is in, or that ring for the user. */
    active: () => get('/calls/active', () => listOf(CallDto)),
    /** The calls of the user's groups, joined or not. */
    groupsLive: () => get('/calls/groups/live', () => listOf(CallDto)),
    transcript: async (id: string) => get(`/calls/${pathId(id)}/transcript`, () => CallTranscriptDto),
  };
};

export type CallsApi = ReturnType<typeof callsApiOver>;

export const callsApi = callsApiOver(api);
