export { MeetingPrefsScreen as default } from '@/features/settings/meeting-prefs-screen';
