export { SuspendedScreen as default } from '@/core/entrance/suspended-screen';
