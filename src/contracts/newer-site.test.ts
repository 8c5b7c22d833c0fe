import type { z } from 'zod';
import { conversation } from '@/features/conversations/conversation.fixture';
import { messageOf } from '@/features/messages/message.fixture';
import { DraftDto } from './cards';
import { ConversationDto, MessagePage } from './conversations';
import { DraftEditView } from './drafts';
import { FilePreviewDto } from './files';
import { MinutesDto } from './meeting-records';
import { MeetingDto } from './meetings';
import { meeting, participant } from './meetings.fixture';
import { PersonalMemory } from './memory';
import { ScheduleDto } from './schedules';
import { scheduleItem } from './schedules.fixture';
import { PersonalSettings } from './settings';
import { TaskDetailDto } from './tasks';
import { task } from './tasks.fixture';

const longTitle = '长'.repeat(200);

/** What the app reads of answers that go beyond what it knows, or beyond what it may send. */
test.each<[string, z.ZodType, object, object]>([
  [
    'a meeting in a state, with a vendor and with guests of a kind that came later',
    MeetingDto,
    { ...meeting({ status: 'postponed', provider: 'webex', participants: [participant('a', { status: 'maybe' })] }) },
    { status: 'postponed', provider: 'webex', participants: [{ name: 'a' }] },
  ],
  [
    'a task in a state that came later, with a file that can’t be read',
    TaskDetailDto,
    { ...task(), status: 'paused', priority: 'urgent', materials: [{ id: 'f' }], allowedActions: ['resume'] },
    { status: 'paused', priority: 'medium', materials: [], allowedActions: ['resume'] },
  ],
  [
    'an entry of the calendar that stands for something that came later',
    ScheduleDto,
    scheduleItem({ source: 'shift', status: 'proposed' }),
    { source: 'shift', status: 'proposed' },
  ],
  [
    'a message of a kind, by a sender and in a state that came later',
    MessagePage,
    {
      messages: [
        {
          ...messageOf(7),
          kind: 'poll',
          senderType: 'bot',
          content: { text: null },
          generation: { status: 'paused', runId: null },
        },
      ],
      hasMore: false,
    },
    { messages: [{ seq: 7, kind: 'text', senderType: 'user', generation: { status: 'complete' } }] },
  ],
  [
    'a conversation in which such a sender wrote last',
    ConversationDto,
    { ...conversation({ id: 'c' }), lastMessageSenderType: 'bot' },
    { id: 'c' },
  ],
  [
    'a draft without what only some drafts have',
    DraftDto,
    { id: 'd', status: 'parked', operation: 'split', objectType: 'budget', title: '', fields: [{ label: '金额' }] },
    { status: 'parked', fields: [], objectId: null, targetRevision: null, emailSender: null },
  ],
  [
    'a draft to be mended, whose repetition goes back as it came',
    DraftEditView,
    {
      kind: 'meeting',
      operation: 'create',
      revision: 'r1',
      values: { title: longTitle, startAt: null, mode: 'hybrid', recurrence: { freq: 'yearly', month: 5 } },
    },
    { values: { title: longTitle, recurrence: { freq: 'yearly', month: 5 } }, departmentOptions: [], unresolved: [] },
  ],
  [
    'a file of a kind that can only be downloaded',
    FilePreviewDto,
    { kind: 'model3d', name: 'a.glb', size: 3 },
    { kind: 'other', name: 'a.glb' },
  ],
  [
    'minutes whose task drafts outgrew the limits',
    MinutesDto,
    {
      meetingId: 'm',
      content: { summary: null },
      publishedContent: null,
      taskDrafts: [{ key: 'k', title: longTitle }],
    },
    { content: { summary: '', notes: '' }, taskDrafts: [{ key: 'k', title: longTitle, priority: 'medium' }] },
  ],
  [
    'settings with choices that are not on offer here',
    PersonalSettings,
    {
      name: '林一',
      phone: 5,
      reminderPrefs: { dailyReport: '20:00', appTaskCards: 1 },
    },
    {
      name: '林一',
      phone: '',
      meetingPrefs: { joinMuted: false },
      reminderPrefs: { dailyReport: '20:00', appTaskCards: undefined },
    },
  ],
  [
    'a memory of another section',
    PersonalMemory,
    { items: [{ id: 'i', section: 'health', content: '对花生过敏', updatedAt: '' }] },
    { items: [{ content: '对花生过敏', section: 'personal' }], caps: { content: 200 }, prefs: { use: true } },
  ],
])('reads %s', (_, record, answer, read) => {
  expect(record.parse(answer)).toMatchObject(read);
});

test('settings of nobody are no answer', () => {
  expect(PersonalSettings.safeParse({}).success).toBe(false);
});
