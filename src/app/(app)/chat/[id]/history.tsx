export { History as default } from '@/features/chat/history/history-screen';
