export { SpaceScreen as default } from '@/features/spaces/chat/space-screen';
