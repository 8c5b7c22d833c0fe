// All that this site answers, a line for each family. Elsewhere a family is imported from its own file.
export { Assistant } from './assistant/assistant';
export { Cards } from './cards/cards';
export { Talks } from './chats/talks';
export { Dictation } from './dictation/dictation';
export { Entrance } from './entrance/entrance';
export { Library } from './files/library';
export { Knowledge } from './knowledge/knowledge';
export { Meetings } from './meetings/meetings';
export { Notifications } from './notifications/notifications';
export { Pending } from './pending/pending';
export { People } from './people/people';
export { Reminders } from './reminders/reminders';
export { Runs } from './runs/runs';
export { Schedules } from './schedule/schedules';
export { Settings } from './settings/settings';
export { TaskRequests } from './tasks/task-requests';
export { Tasks } from './tasks/tasks';
