export { RemindersScreen as default } from '@/features/conversations/reminders-screen';
