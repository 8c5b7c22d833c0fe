export { NewGroupScreen as default } from '@/features/conversations/groups/new-group-screen';
