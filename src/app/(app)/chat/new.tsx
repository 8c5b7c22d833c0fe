export { NewConversationSheet as default } from '@/features/conversations/new-conversation-sheet';
