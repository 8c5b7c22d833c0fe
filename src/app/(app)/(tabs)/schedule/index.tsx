export { ScheduleTab as default } from '@/features/schedule/schedule-tab';
