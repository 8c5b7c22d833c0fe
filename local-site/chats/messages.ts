import {
  AttachmentRef,
  MessageDayParam,
  type MessageMention,
  type MessagePage,
  SendMessageInput,
} from '@/contracts/conversations';
import type { ChatMessageDto } from '@/contracts/messages';
import { findSticker, stickerFallbackText } from '@/contracts/stickers';
import type { Person } from '../enterprise';
import { notFound, Problem } from '../http';
import { dayOf } from '../moments';
import type { Site } from '../site';
import type { Talk, Talks } from './talks';

const PAGE = 50;
const DAY_PAGE = 300;

/** `hasMore` speaks of the side asked for: newer ones after a message, the rest of the day, else older ones. */
function pageOf(messages: ChatMessageDto[], query: URLSearchParams, knowsWindows: boolean): MessagePage {
  const after = query.get('afterSeq');
  if (after !== null) {
    const newer = messages.filter(({ seq }) => seq > Number(after));
    return { messages: newer.slice(0, PAGE), hasMore: newer.length > PAGE };
  }
  const day = query.get('onDate');
  if (day !== null) {
    if (!MessageDayParam.safeParse(day).success) throw new Problem(400, 'VALIDATION_FAILED', '日期格式不正确');
    const ofDay = messages.filter(({ createdAt }) => dayOf(createdAt) === day);
    return { messages: ofDay.slice(0, DAY_PAGE), hasMore: ofDay.length > DAY_PAGE };
  }
  const around = query.get('around');
  if (around !== null && knowsWindows) {
    const at = messages.findIndex(({ id }) => id === around);
    if (at < 0) throw notFound('消息不存在或已被删除');
    const from = Math.max(0, at - PAGE / 2);
    const window = messages.slice(from, from + PAGE);
    return { messages: window, hasMore: from > 0, hasMoreAfter: from + PAGE < messages.length };
  }
  const before = Number(query.get('beforeSeq') ?? Number.POSITIVE_INFINITY);
  const older = messages.filter(({ seq }) => seq < before);
  return { messages: older.slice(-PAGE), hasMore: older.length > PAGE };
}

export function messageRoutes({ on, enterprise }: Site, talks: Talks) {
  const mentioned = (mention: MessageMention, me: Person) => {
    if (mention.type === 'member') return { ...mention, name: enterprise.personOf(mention.employeeId).name };
    return mention.type === 'all' ? mention : { ...mention, name: me.assistantName ?? '我的助理' };
  };

  function contentOf({ text, sticker, attachments, mentions, quote }: SendMessageInput, me: Person) {
    const known = findSticker(sticker);
    return {
      text: known ? stickerFallbackText(known.sticker) : (text ?? ''),
      ...(known && { sticker }),
      ...(attachments && { attachments: attachments.map((file) => AttachmentRef.parse(file)) }),
      ...(mentions && { mentions: mentions.map((mention) => mentioned(mention, me)) }),
      ...(quote && { quote }),
    };
  }

  function refuseWhereNobodyHears(talk: Talk, me: Person) {
    if (talk.dissolvedAt) throw new Problem(409, 'CONFLICT', '该群聊已解散');
    const other = talk.type === 'direct' && talks.membersOf(talk).find(({ id }) => id !== me.id);
    if (other && other.status !== 'active') throw new Problem(409, 'CONFLICT', '对方无法接收消息');
  }

  on('GET /conversations/:id/messages', {}, ({ me, params, query }) =>
    pageOf(talks.get(params.id!, me.id).messages, query, talks.knowsWindows),
  );
  on('POST /conversations/:id/messages', { body: SendMessageInput }, ({ me, params, body }) => {
    const talk = talks.get(params.id!, me.id);
    refuseWhereNobodyHears(talk, me);
    return talks.receive(talk, me, body, contentOf(body, me));
  });

  on('GET /conversations/:id/reads', {}, ({ me, params }) => {
    const talk = talks.get(params.id!, me.id);
    const cursors = talks.membersOf(talk).flatMap(({ id, name, avatarFileId }) => {
      const { joinedAt, joinedSeq, readSeq: lastReadSeq } = talk.seats.get(id)!;
      return id === me.id ? [] : { employeeId: id, name, avatarFileId, lastReadSeq, joinedAt, joinedSeq };
    });
    return { members: cursors };
  });
}
