/** An address that no screen has leads to wherever the person belongs. */
export { IndexRedirect as default } from '@/shell/index-redirect';
