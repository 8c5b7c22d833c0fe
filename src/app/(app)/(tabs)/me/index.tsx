export { MeScreen as default } from '@/features/settings/me-screen';
