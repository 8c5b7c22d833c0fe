import { createListeners } from '@/core/listeners';

/** Where to go as soon as the app may: a link of the site, or a route of the app. */
export type PendingTarget = { kind: 'href'; href: string } | { kind: 'route'; route: string };

export const PENDING_TTL_MS = 600_000;

let parked: { target: PendingTarget; at: number } | null = null;
const listeners = createListeners();

/** Parks a target in place of any older one: whoever taps twice wants what was tapped last. */
export function setPendingTarget(target: PendingTarget, at = Date.now()): void {
  parked = { target, at };
  listeners.call();
}

/** Takes the target out; one that has waited too long is gone. */
export function takePendingTarget(now = Date.now()): PendingTarget | null {
  const target = parked && now - parked.at <= PENDING_TTL_MS ? parked.target : null;
  parked = null;
  return target;
}

export const onPendingTarget = listeners.add;
