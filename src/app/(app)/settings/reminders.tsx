export { ReminderPrefsScreen as default } from '@/features/settings/reminders/reminder-prefs-screen';
