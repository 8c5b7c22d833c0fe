export { ConnectScreen as default } from '@/core/site/connect-screen';
