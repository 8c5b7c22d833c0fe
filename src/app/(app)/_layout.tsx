/** A screen opened directly, by a link say, has the tabs beneath it. */
export const unstable_settings = { anchor: '(tabs)' };

export { AppLayout as default } from '@/shell/app-layout';
