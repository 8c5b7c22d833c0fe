export { NewDirectScreen as default } from '@/features/conversations/new-direct-screen';
