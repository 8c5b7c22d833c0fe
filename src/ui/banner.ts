import { create } from 'zustand';
import { hasNoticeHost } from './notice-hosts';
import { shownTime } from './shown-time';
import { toast } from './toast';

export type Banner = {
  kind: 'message' | 'reminder' | 'call';
  title: string;
  body?: string;
  /** The one whose message it tells of. */
  conversationId?: string | null;
  onPress?: () => void;
  action?: { label: string; onPress: () => void };
  durationMs?: number;
  /** Whether it is no news any more: asked before it shows, if it had to wait. */
  isOld?: () => boolean;
};

/** The banner on screen. One with another id is a new one, with a time of its own. */
export const useBanner = create<{ shown: (Banner & { id: number }) | null }>(() => ({ shown: null }));

/** What went before anybody could read it comes again. */
const READ_MS = 1000;
/** After each banner the top of the screen stays free for as long, for whoever wants to go back from there. */
const FREE_MS = 5000;

let banners = 0;
let changedAt = 0;
/** In the order in which they came. */
let waiting: readonly Banner[] = [];
let free: ReturnType<typeof setTimeout> | undefined;

/** It begins once somebody shows the banner. */
export const bannerTime = shownTime(endBanner);

/** Slides a banner in above every screen. Only a call doesn't wait for its turn. */
export function showBanner(banner: Banner): void {
  const { shown } = useBanner.getState();
  if (!hasNoticeHost()) toast([banner.title, banner.body].filter(Boolean).join('\n'));
  else if (shown?.conversationId && shown.conversationId === banner.conversationId) put({ ...banner, id: shown.id });
  else if (banner.kind === 'call') {
    keepUnread();
    bannerTime.end();
    putNew(banner);
  } else {
    waiting = [...waiting, banner];
    showNext();
  }
}

function put(banner: Banner & { id: number }) {
  changedAt = performance.now();
  useBanner.setState({ shown: banner });
}

function putNew(banner: Banner) {
  banners += 1;
  put({ ...banner, id: banners });
}

/** Each reminder has its turn; of the messages the latest one tells enough. */
function showNext() {
  if (free !== undefined || useBanner.getState().shown) return;
  waiting = waiting.filter(({ isOld }) => !isOld?.());
  const reminders = waiting.filter(({ kind }) => kind === 'reminder');
  const next = reminders[0] ?? waiting.at(-1);
  if (!next) return;
  waiting = reminders.length ? waiting.filter((one) => one !== next) : [];
  putNew(next);
}

function keepUnread() {
  const { shown } = useBanner.getState();
  if (shown && performance.now() - changedAt < READ_MS) waiting = [shown, ...waiting];
}

/** Its time is over. */
function endBanner() {
  keepUnread();
  dismissBanner();
}

/** The person has seen enough of it. */
export function dismissBanner(): void {
  bannerTime.end();
  clearTimeout(free);
  free = setTimeout(() => {
    free = undefined;
    showNext();
  }, FREE_MS);
  useBanner.setState({ shown: null });
}

/** Takes away all that there is to tell. */
export function hideBanner(): void {
  waiting = [];
  if (useBanner.getState().shown) dismissBanner();
}

/** What is on screen now, or was told in another way, needs no telling any more. */
export function hideBannerOf(conversationId: string): void {
  waiting = waiting.filter((one) => one.conversationId !== conversationId);
  if (useBanner.getState().shown?.conversationId === conversationId) dismissBanner();
}
