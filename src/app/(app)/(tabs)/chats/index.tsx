export { ConversationListScreen as default } from '@/features/conversations/list/conversation-list-screen';
