export { SuspendedScreen as default } from '@/core/site/suspended-screen';
