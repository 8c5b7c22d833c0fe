export { AssistantScreen as default } from '@/features/settings/assistant-screen';
