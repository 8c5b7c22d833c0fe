export { NewGroupScreen as default } from '@/features/conversations/new-group-screen';
