import { ConfirmMeetingTasksInput, MeetingTaskDraft, SaveMeetingTaskDraftsInput } from './meeting-records';

test('a task draft needs no more than its key', () => {
  expect(MeetingTaskDraft.parse({ key: 'd1' })).toEqual({
    key: 'd1',
    title: '',
    description: '',
    completionCriteria: '',
    plannedStartAt: null,
    plannedEndAt: null,
    assigneeEmployeeId: null,
    priority: 'medium',
    requiresAcceptance: false,
    sourceQuote: null,
  });
});

test('all task drafts may be dropped, but tasks are made from at least one', () => {
  expect(SaveMeetingTaskDraftsInput.safeParse({ drafts: [] }).success).toBe(true);
  expect(ConfirmMeetingTasksInput.safeParse({ drafts: [] }).success).toBe(false);
});
