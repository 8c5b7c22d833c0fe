import { ConversationListScreen } from '@/features/conversations/list/conversation-list-screen';
import { LostDrafts } from './lost-drafts';

/** The chats tab, with what was being written in chats that nobody can open any more. */
export const ChatsScreen = () => <ConversationListScreen above={<LostDrafts />} />;
