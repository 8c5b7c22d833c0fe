import { type Href, router, useNavigation } from 'expo-router';
import { appRoute } from './link-map';

export const openConversation = (id: string, { messageId }: { messageId?: string } = {}) =>
  router.push({ pathname: '/chat/[id]', params: { id, m: messageId } });

/**
 * Puts a conversation in the place of the calling screen, which began it, so that going back doesn't lead there.
 * Whoever went on to another screen meanwhile stays on that one.
 */
export function useReplaceWithConversation(): (id: string) => void {
  const navigation = useNavigation();
  return (id) => {
    if (navigation.isFocused()) router.replace({ pathname: '/chat/[id]', params: { id } });
  };
}

/** Both close every screen above theirs. */
export const closeToConversation = (id: string, { messageId }: { messageId?: string } = {}) =>
  router.dismissTo({ pathname: '/chat/[id]', params: { id, m: messageId } });
export const closeToChats = () => router.dismissTo('/chats');

export const openMeeting = (id: string) => router.push({ pathname: '/meetings/[id]', params: { id } });

export const openSchedule = (id: string) => router.push({ pathname: '/schedules/[id]', params: { id } });

export const openTask = (id: string) => router.push({ pathname: '/tasks/[id]', params: { id } });

export const openTaskRequest = (id: string) => router.push({ pathname: '/tasks/requests/[id]', params: { id } });

/** The name shows until the file's record has come; an approval gives access to its attachments. */
export const openFile = (id: string, name?: string, { approvalId }: { approvalId?: string } = {}) =>
  router.push({ pathname: '/files/[id]', params: { id, name, approval: approvalId } });

/** Opens a work object's detail sheet. */
export const openObject = (type: string, id: string) =>
  router.push({ pathname: '/objects/[type]/[id]', params: { type, id } });

/** `focus` is a message to locate, `compose` a text to begin with. */
export const openProject = (id: string, { focus, compose }: { focus?: string; compose?: string } = {}) =>
  router.push({ pathname: '/project/[id]', params: { id, focus, compose } });

export type ProjectPage = 'tasks' | 'plan' | 'members' | 'settings';

export const openProjectPage = (id: string, page: ProjectPage) =>
  router.push({ pathname: `/project/[id]/${page}`, params: { id } });

export const openProjectsTab = () => router.navigate('/projects');

export const openApp = (key: string, route?: string | null) => router.push(appRoute(key, route) as Href);

export const openAppTask = (id: string) => router.push({ pathname: '/app-tasks/[id]', params: { id } });
