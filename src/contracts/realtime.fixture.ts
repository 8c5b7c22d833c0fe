import type { CallDto } from './calls';
import type { ServerEvent } from './realtime';

const conversationId = '0b7c1f4e-6d2a-4c1e-9b1f-2f8a7f3f1c55';
const messageId = '5e1d3c52-8f0b-4d6c-a1e7-94c0a2b7d310';
const runId = 'c41f9a60-2b7e-4a35-8d19-7be03f5c6a82';
const employeeId = '11111111-1111-1111-1111-111111111111';
const meetingId = '9d2e6b17-43fc-4f08-b5aa-61c7d80e2f94';
const now = '2026-03-09T02:15:30.250Z';

const call: CallDto = {
  id: '72b8e0d4-19c3-4e5f-8a6d-0f3b5c7e9a12',
  mode: 'direct',
  conversationId,
  conversationName: null,
  caller: { employeeId, name: '林晓' },
  callee: { employeeId: '22222222-2222-2222-2222-222222222222', name: '周启明' },
  status: 'ongoing',
  createdAt: now,
  answeredAt: now,
  endedAt: null,
  durationSeconds: 42,
  endedBy: null,
  transcriptStatus: 'live',
  summary: null,
  followUpStatus: 'none',
  followUpCards: { caller: 0, callee: 0 },
  participants: [],
};

/** One event of each type, as a site sends them. */
export const SERVER_EVENTS: { [Type in ServerEvent['type']]: Extract<ServerEvent, { type: Type }> } = {
  'conversation.message.created': {
    type: 'conversation.message.created',
    conversationId,
    message: {
      id: messageId,
      conversationId,
      seq: 48,
      senderType: 'assistant',
      senderId: null,
      senderName: '小维',
      kind: 'text',
      content: {
        text: '周三的评审会已经排好，地点在三楼会议室。需要我把议程发给大家吗？',
        citations: [{ index: 1, title: '评审流程' }],
      },
      generation: { status: 'complete', runId, startedAt: now },
      createdAt: now,
    },
  },
  'conversation.message.updated': {
    type: 'conversation.message.updated',
    conversationId,
    messageId,
    patch: { content: { text: '已撤回。' }, generation: { status: 'stopped', runId }, senderName: null },
  },
  'conversation.updated': {
    type: 'conversation.updated',
    conversationId,
    patch: { lastMessageAt: now, lastMessagePreview: '好的', unreadCount: 3 },
  },
  'plan.updated': { type: 'plan.updated', conversationId, planId: 'plan-1' },
  'run.delta': { type: 'run.delta', conversationId, runId, messageId, deltaSeq: 17, text: '地点在三楼' },
  'run.event': {
    type: 'run.event',
    conversationId,
    runId,
    event: {
      runId,
      seq: 3,
      type: 'tool_call',
      label: '查询会议室',
      detail: '三楼',
      outcome: 'ok',
      payload: { tool: 'rooms.search' },
      createdAt: now,
    },
  },
  'run.status': {
    type: 'run.status',
    conversationId,
    runId,
    status: 'waiting_input',
    inputRequest: {
      id: 'question-1',
      runId,
      question: '用哪间会议室？',
      options: [{ value: 'a', label: '三楼 A 室' }],
      allowFreeText: true,
      allowSkip: false,
      status: 'pending',
    },
  },
  'reminder.created': {
    type: 'reminder.created',
    reminder: {
      id: 'reminder-1',
      kind: 'meeting_starting_soon',
      templateKey: 'meeting_starting_soon',
      params: { title: '产品评审', minutes: 15 },
      objectType: 'meeting',
      objectId: meetingId,
      readAt: null,
      createdAt: now,
    },
  },
  'notification.push': {
    type: 'notification.push',
    notification: {
      id: 'notification-1',
      kind: 'message',
      title: '周启明',
      body: '方案我看过了',
      href: `/chat/${conversationId}`,
      tag: conversationId,
      conversationId,
      createdAt: now,
    },
  },
  'meeting.transcript': {
    type: 'meeting.transcript',
    meetingId,
    segment: { seq: 7, speaker: '林晓', text: '先过一遍进度', final: false },
  },
  'call.updated': { type: 'call.updated', call },
  'call.transcript': {
    type: 'call.transcript',
    callId: call.id,
    segment: {
      seq: 2,
      speakerEmployeeId: employeeId,
      speaker: '林晓',
      text: '听得到吗',
      startMs: 1200,
      endMs: 2100,
      multiVoice: false,
      final: true,
    },
  },
  'meeting.room': { type: 'meeting.room', meetingId, live: true, participantCount: 4 },
  'meeting.recording': { type: 'meeting.recording', meetingId, status: 'paused', seconds: 610 },
  'work.object.updated': { type: 'work.object.updated', objectType: 'task', objectId: 'task-1' },
  'knowledge.item.updated': {
    type: 'knowledge.item.updated',
    itemId: 'item-1',
    directoryId: 'directory-1',
    state: 'indexing',
    stage: '建立索引',
  },
  'skills.library.updated': { type: 'skills.library.updated', employeeId },
  'skills.workshop.updated': { type: 'skills.workshop.updated', employeeId, draftId: 'draft-1' },
  'session.revoked': { type: 'session.revoked' },
  'presence.changed': { type: 'presence.changed', employeeId, online: true },
  'conversation.read': { type: 'conversation.read', conversationId, employeeId, lastReadSeq: 48 },
  'local-run.assigned': {
    type: 'local-run.assigned',
    runId,
    deviceId: 'device-1',
    reason: 'start',
    checkpointRef: null,
  },
  'local-run.cancel': { type: 'local-run.cancel', runId },
  'local-run.resume': { type: 'local-run.resume', runId, answer: { text: '三楼 A 室', skipped: false } },
  'local-run.revoked': { type: 'local-run.revoked', deviceId: 'device-1' },
};
