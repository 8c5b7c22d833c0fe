export { LoginScreen as default } from '@/core/entrance/login-screen';
