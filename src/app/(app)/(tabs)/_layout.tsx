export const unstable_settings = { anchor: 'chats/index' };

export { TabsLayout as default } from '@/shell/tabs-layout';
