import { type Href, router, useNavigation } from 'expo-router';
import { useCloseScreen } from './close-screen';
import { fitsRoute, routeOf } from './link-map';
import { getRouteContext } from './route-context';
import type { ProjectPage, ScreenTarget } from './screens';

const hrefOf = (target: ScreenTarget) => routeOf(target) as Href;

/** Puts a screen that links lead to above the current one. */
export const openScreen = (target: ScreenTarget) => router.push(hrefOf(target));

/** `compose` is a text to begin with. */
export const openConversation = (id: string, options: { messageId?: string; compose?: string } = {}) =>
  openScreen({ kind: 'conversation', id, ...options });

/**
 * Puts a conversation in the place of the calling screen, which began it, so that going back doesn't lead there.
 * Whoever went on to another screen meanwhile stays on that one.
 */
export function useReplaceWithConversation(): (id: string) => void {
  const replaceWith = useReplaceWith();
  return (id) => void replaceWith({ kind: 'conversation', id });
}

/** The same for any screen that links lead to. What it gives is what `useOnePress` waits for. */
export const useReplaceWith = () => useLeaveFor((href) => router.replace(href));

/** Goes back from the calling screen to one that lies below it, or takes its place. */
export const useCloseTo = () => useLeaveFor((href) => router.dismissTo(href));

/** Whoever went on to another screen meanwhile stays there, and only the calling one goes. */
function useLeaveFor(go: (href: Href) => void): (target: ScreenTarget) => 'left' {
  const navigation = useNavigation();
  const closeScreen = useCloseScreen();
  return (target) => {
    if (!navigation.isFocused()) return closeScreen();
    go(hrefOf(target));
    return 'left';
  };
}

/** Goes back; from a screen that the app was started with, to where it begins. */
export const leaveScreen = () => (router.canGoBack() ? router.back() : router.replace('/'));

/** Each closes every screen above its own. */
export const closeToConversation = (id: string, { messageId }: { messageId?: string } = {}) =>
  router.dismissTo(hrefOf({ kind: 'conversation', id, messageId }));
export const closeToProject = (id: string) => router.dismissTo(hrefOf({ kind: 'project', id }));

export const openMeeting = (id: string) => openScreen({ kind: 'meeting', id });

export const openSchedule = (id: string) => openScreen({ kind: 'schedule', id });

export const openTask = (id: string) => openScreen({ kind: 'task', id });

export const openTaskRequest = (id: string) => openScreen({ kind: 'taskRequest', id });

/** The name shows until the file's record has come; an approval gives access to its attachments. */
export const openFile = (id: string, name?: string, { approvalId }: { approvalId?: string } = {}) =>
  openScreen({ kind: 'file', id, name, approvalId });

/** `focus` is a message to locate, `compose` a text to begin with. */
export const openProject = (id: string, { focus, compose }: { focus?: string; compose?: string } = {}) =>
  openScreen({ kind: 'project', id, messageId: focus, compose });

export const openProjectPage = (id: string, page: ProjectPage) => openScreen({ kind: 'project', id, page });

/** Leads to a tab; all of them lie below the other screens. */
export function openTab(tab: Href): void {
  if (router.canDismiss()) router.dismissTo(tab);
  // The last screen above may have been closing already: from one tab to another, nothing is left to be dismissed.
  router.navigate(tab);
}

/** Pages that lie beside the signed-in app, and not in its stack. */
const BESIDE = ['/connect', '/servers', '/legal/[doc]'];

/** Closes them for what comes by itself: opened above one, it would bring all tabs once more. */
export function closeBeside(): void {
  const { path } = getRouteContext();
  if (BESIDE.some((page) => fitsRoute(path, page)) && router.canDismiss()) router.dismissAll();
}

export type DetailPlace = {
  /** The message with the object's card, and its conversation: the sheet offers to show it there. */
  messageId?: string | null;
  conversationId?: string | null;
  /** The conversation from which the sheet is opened. */
  from?: string | null;
  /** The part of the sheet to begin with. */
  focus?: string;
};

/** Opens a work object's detail sheet. */
export function openDetail(type: string, id: string, place: DetailPlace = {}) {
  const { messageId: m, conversationId: c, from, focus } = place;
  const given = Object.entries({ m, c, from, focus }).filter(([, value]) => value);
  router.push({ pathname: '/objects/[type]/[id]', params: { type, id, ...Object.fromEntries(given) } });
}

export const openAppTask = (id: string) => router.push({ pathname: '/app-tasks/[id]', params: { id } });
