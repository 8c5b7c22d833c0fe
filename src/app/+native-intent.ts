export { redirectSystemPath } from '@/core/links/system-links';
