import { type QueryClient, queryOptions, useQuery } from '@tanstack/react-query';
import { BulkDeleteAnswer, ConversationDto, ConversationList, NewConversation } from '@/contracts/conversations';
import { ErrorCodes } from '@/contracts/errors';
import { ApiError, api, errorMessage, pathId, request } from '@/core/http/client';
import { ifThere } from '@/core/http/failures';
import { fetchAnew } from '@/core/query/fetch-anew';
import { shareById } from '@/core/query/share-by-id';
import { ALWAYS } from '@/core/query/stored-cache';
import { inTurn, isLastTurn } from '@/core/write/in-turn';
import { askAgain } from '@/core/write/insist';
import { makeSo } from '@/core/write/make-so';
import { holds } from '@/core/write/settle';
import { refreshAfter } from '@/features/work/refresh.data';
import { t, tText } from '@/i18n/locale';
import { sortConversations } from './list/list-rules';
import { NEW_WORK_DRAFT_ID } from './titles';
import { unreadChatsKey } from './unread-badge.data';

/** The list of the chats tab. */
export const conversationsKey = ['conversations'] as const;
/** The same list with the earlier work conversations, which the site otherwise leaves out. */
export const allConversationsKey = ['conversations-all'] as const;
const LISTS = [conversationsKey, allConversationsKey];

/** The assistant belongs to the list; a site may answer it apart. */
export async function fetchConversations(): Promise<ConversationDto[]> {
  const list = await api.get('/conversations', () => ConversationList);
  if (list.some(({ type }) => type === 'assistant')) return list;
  return [await api.get('/conversations/assistant', () => ConversationDto), ...list];
}

/** A very long list would not fit on the device; a start needs only what stands at the top. */
const STORED_ROWS = 300;

function firstShown(list: ConversationDto[]): ConversationDto[] {
  if (list.length <= STORED_ROWS) return list;
  const first = new Set(sortConversations(list).slice(0, STORED_ROWS));
  return list.filter((conversation) => first.has(conversation) || conversation.type === 'assistant');
}

const conversationsQuery = queryOptions({
  queryKey: conversationsKey,
  queryFn: fetchConversations,
  structuralSharing: shareById,
  meta: { toStore: (list) => firstShown(list as ConversationDto[]), neededUntil: ALWAYS },
});

/** Whoever has no need to be `told` of changes sees them with the next draw, but for the first answer. */
export const useConversations = ({ told = true } = {}) =>
  useQuery({ ...conversationsQuery, notifyOnChangeProps: told ? undefined : ['status'] });

const fetchAllConversations = () => api.get('/conversations?all=1', () => ConversationList);

const allConversationsQuery = queryOptions({
  queryKey: allConversationsKey,
  queryFn: fetchAllConversations,
  structuralSharing: shareById,
  // After days the stored ones would bring back what was deleted meanwhile.
  meta: { persist: false },
});

export const useAllConversations = (enabled: boolean) => useQuery({ ...allConversationsQuery, enabled });

/** The same for those who don't ask for it, but must not show an old state of it either. */
export const useAllConversationsIfKnown = () =>
  useQuery({ ...allConversationsQuery, enabled: ({ state }) => state.data !== undefined });

export const conversationPath = (id: string): string => `/conversations/${pathId(id)}`;

export const conversationKey = (id: string) => ['chat', 'conversation', id] as const;

export const readConversation = async (id: string): Promise<ConversationDto> =>
  api.get(conversationPath(id), () => ConversationDto);

/** One conversation that the list may lack. A missing or forbidden one fails at once. */
export const useConversationById = (id: string | null) =>
  useQuery({
    queryKey: conversationKey(id ?? ''),
    queryFn: () => readConversation(id ?? ''),
    enabled: Boolean(id) && id !== NEW_WORK_DRAFT_ID,
    retry: false,
  });

/** Fetches both lists anew, as what left only one of them would show as earlier work. */
export const refreshConversations = (client: QueryClient) =>
  Promise.all(LISTS.map((queryKey) => fetchAnew(client, { queryKey })));

/** Changes one entry of the list on the device. */
export const patchConversation = (client: QueryClient, id: string, patch: Partial<ConversationDto>): void =>
  void client.setQueryData<ConversationDto[]>(conversationsKey, (list) =>
    list?.map((entry) => (entry.id === id ? { ...entry, ...patch } : entry)),
  );

/** Shows the change at once and takes it back, and nothing else, when the site refuses it. */
async function patchWhile(
  client: QueryClient,
  id: string,
  patch: Pick<Partial<ConversationDto>, 'archived' | 'pinned'>,
  send: () => Promise<unknown>,
): Promise<void> {
  // An answer already on its way would show the old state again.
  await client.cancelQueries({ queryKey: conversationsKey });
  const before = client.getQueryData<ConversationDto[]>(conversationsKey)?.find((entry) => entry.id === id);
  patchConversation(client, id, patch);
  const isSo = async () => holds(await readConversation(id), patch);
  const writing = inTurn(conversationPath(id), () => makeSo(send, isSo));
  const isLast = () => isLastTurn(conversationPath(id), writing);
  try {
    await writing;
  } catch (error) {
    if (before && isLast()) patchConversation(client, id, { archived: before.archived, pinned: before.pinned });
    throw error;
  } finally {
    if (isLast()) void refreshConversations(client);
  }
}

export const setPinned = (client: QueryClient, id: string, pinned: boolean): Promise<void> =>
  patchWhile(client, id, { pinned }, () => api.post(`${conversationPath(id)}/pin`, { pinned }));

/** An archived conversation is never pinned. */
export async function setArchived(client: QueryClient, id: string, archived: boolean): Promise<void> {
  const patch = archived ? { archived, pinned: false } : { archived };
  try {
    await patchWhile(client, id, patch, () => api.post(`${conversationPath(id)}/archive`, { archived }));
  } finally {
    void refreshUnreadChats(client);
  }
}

/** The conversation with a colleague, whether it is there already or begins now; returns its id. */
export async function openDirectConversation(client: QueryClient, employeeId: string): Promise<string> {
  const { id } = NewConversation.parse(await askAgain(() => api.post('/conversations/direct', { employeeId })));
  void refreshConversations(client);
  return id;
}

export async function renameConversation(client: QueryClient, id: string, title: string): Promise<void> {
  const isNamed = async () => (await readConversation(id)).title === title;
  await makeSo(() => api.patch(conversationPath(id), { title }), isNamed);
  patchConversation(client, id, { title });
  void refreshConversations(client);
}

/** Takes what was deleted or left out of both lists. */
export function forgetConversations(client: QueryClient, ids: readonly string[]): void {
  for (const queryKey of LISTS) {
    client.setQueryData<ConversationDto[]>(queryKey, (list) => list?.filter(({ id }) => !ids.includes(id)));
  }
  void refreshConversations(client);
  void refreshUnreadChats(client);
}

/** Of a chat with others only the entry in one's own list goes. */
const areGone = async (ids: readonly string[]): Promise<boolean> =>
  !(await fetchAllConversations()).some(({ id }) => ids.includes(id));

/** Whether a message came after the one of which a row told, if of any. */
export const isAfter = (time: string | null, told: string | null): boolean =>
  Date.parse(time ?? '') > Date.parse(told ?? '');

/** Nothing goes that the person has never seen: the row may be old, or something may just have come. */
const sayNews = () => t('刚有新消息，请看过后再删除');

export async function deleteConversation(client: QueryClient, { id, lastMessageAt }: ConversationDto): Promise<void> {
  const remove = async () => {
    const now = await ifThere(readConversation(id));
    if (now && isAfter(now.lastMessageAt, lastMessageAt))
      throw new ApiError(ErrorCodes.REVISION_CONFLICT, sayNews(), 409);
    await makeSo(
      () => request('DELETE', conversationPath(id)),
      () => areGone([id]),
    );
  };
  await refreshAfter(remove(), () => refreshConversations(client));
  forgetConversations(client, [id]);
}

/** Some of them may stay, and why is said. */
export async function deleteConversations(client: QueryClient, shown: ConversationDto[]): Promise<BulkDeleteAnswer> {
  const remove = async () => {
    const now = await fetchAllConversations();
    const hasNews = ({ id, lastMessageAt }: ConversationDto) =>
      now.some((one) => one.id === id && isAfter(one.lastMessageAt, lastMessageAt));
    const kept = shown.filter(hasNews);
    const ids = shown.filter((one) => !kept.includes(one)).map(({ id }) => id);
    const { deleted, refused } = ids.length ? await deleteByHundreds(ids) : { deleted: [], refused: [] };
    return { deleted, refused: [...refused, ...kept.map(() => ({ reason: sayNews() }))] };
  };
  const answer = await refreshAfter(remove(), () => refreshConversations(client));
  forgetConversations(client, answer.deleted);
  return answer;
}

const MOST_AT_ONCE = 100;

/** What fails after others have gone counts as kept. */
async function deleteByHundreds(ids: string[]): Promise<BulkDeleteAnswer> {
  const [some, rest] = [ids.slice(0, MOST_AT_ONCE), ids.slice(MOST_AT_ONCE)];
  const given = await makeSo(
    () => api.post('/conversations/delete', { ids: some }),
    () => areGone(some),
  );
  const answer = BulkDeleteAnswer.parse(given ?? { deleted: some });
  if (!rest.length) return answer;
  const others = await deleteByHundreds(rest).catch((error) => {
    const reason = errorMessage(error);
    return { deleted: [], refused: rest.map(() => ({ reason })) };
  });
  return { deleted: [...answer.deleted, ...others.deleted], refused: [...answer.refused, ...others.refused] };
}

export const refreshUnreadChats = (client: QueryClient) => fetchAnew(client, { queryKey: unreadChatsKey });

export function bulkDeleteNotice({ deleted, refused }: BulkDeleteAnswer): {
  message: string;
  tone: 'info' | 'success';
} {
  const [first] = refused;
  if (!first) return { message: t('已删除 {n} 个工作对话', { n: deleted.length }), tone: 'success' };
  const params = { n: deleted.length, k: refused.length, reason: tText(first.reason) };
  return { message: t('已删除 {n} 个，{k} 个未删除：{reason}', params), tone: 'info' };
}
