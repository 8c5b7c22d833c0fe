export { ConnectScreen as default } from '@/core/entrance/connect-screen';
