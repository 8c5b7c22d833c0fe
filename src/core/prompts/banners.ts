import { create } from 'zustand';
import { toast } from '@/ui';
import { usePrompts } from './prompts';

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

/** How long one can be read at least before the next one takes its place. */
const READ_MS = 1000;
/** A lively conversation leaves the top of the screen free for as long, once its banner has gone. */
const QUIET_MS = 10_000;

let banners = 0;
/** The latest that came while another one could hardly be read yet. */
let next: Banner | null = null;
let reading: ReturnType<typeof setTimeout> | undefined;

/** The conversations that are quiet, each with the latest that came meanwhile. Timers, as a clock can be set back. */
const quiet = new Map<string, { timer: ReturnType<typeof setTimeout>; latest: Banner | null }>();

/** Slides a banner in above every screen, in place of the one that is there. */
export function showBanner(banner: Banner): void {
  const waiting = quiet.get(banner.conversationId ?? '');
  if (!usePrompts.getState().hosts) toast([banner.title, banner.body].filter(Boolean).join('\n'));
  else if (banner.kind === 'call') put(banner);
  else if (waiting) waiting.latest = banner;
  else if (!givesWay(banner, next)) {
    next = banner;
    if (reading === undefined) showNext();
  }
}

const RANK: Record<Banner['kind'], number> = { message: 0, reminder: 1, call: 2 };

/** A message waits for a reminder to be read, and nothing must slip below a finger that is about to join a call. */
const givesWay = (banner: Banner, other: Banner | null): boolean =>
  other !== null && RANK[banner.kind] < RANK[other.kind];

function showNext() {
  reading = undefined;
  if (next?.isOld?.()) next = null;
  if (!next) return;
  reading = setTimeout(showNext, READ_MS);
  if (givesWay(next, useBanner.getState().shown)) return;
  put(next);
  next = null;
}

function put(banner: Banner) {
  const { shown } = useBanner.getState();
  const isSameTalk = Boolean(banner.conversationId) && shown?.conversationId === banner.conversationId;
  if (!isSameTalk) {
    banners += 1;
    beginQuiet(shown);
  }
  useBanner.setState({ shown: { ...banner, id: banners } });
}

function beginQuiet(banner: Banner | null) {
  const id = banner?.conversationId;
  if (!id) return;
  let latest = endQuiet(id);
  if (next?.conversationId === id) {
    latest = next;
    next = null;
  }
  const timer = setTimeout(() => {
    const left = endQuiet(id);
    if (left) showBanner(left);
  }, QUIET_MS);
  quiet.set(id, { timer, latest });
}

/** Gives what came meanwhile. */
function endQuiet(conversationId: string): Banner | null {
  const { timer, latest = null } = quiet.get(conversationId) ?? {};
  clearTimeout(timer);
  quiet.delete(conversationId);
  return latest;
}

/** The person has seen enough of it. */
export function dismissBanner(): void {
  beginQuiet(useBanner.getState().shown);
  useBanner.setState({ shown: null });
}

/** Its time is over. What came just before that, and could hardly be read, comes again. */
export function endBanner(): void {
  const { shown } = useBanner.getState();
  dismissBanner();
  const waiting = quiet.get(shown?.conversationId ?? '');
  if (waiting && reading !== undefined) waiting.latest ??= shown;
}

/** Takes away all that there is to tell. */
export function hideBanner(): void {
  next = null;
  for (const id of [...quiet.keys()]) endQuiet(id);
  useBanner.setState({ shown: null });
}

/** What is on screen now, or was told in another way, needs no telling any more. */
export function hideBannerOf(conversationId: string): void {
  if (next?.conversationId === conversationId) next = null;
  endQuiet(conversationId);
  if (useBanner.getState().shown?.conversationId === conversationId) useBanner.setState({ shown: null });
}
