export { ConversationListScreen as default } from '@/features/conversations/conversation-list-screen';
