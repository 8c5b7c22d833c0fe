import { createListeners } from '@/core/listeners';

/** Where to go as soon as the app may: a link of the site, or a route of the app. */
export type PendingTarget = { kind: 'href'; href: string } | { kind: 'route'; route: string };

export const PENDING_TTL_MS = 600_000;

/** Without an owner it is for whoever signs in. */
type Parked = { target: PendingTarget; at: number; owner?: string | null };

let parked: Parked | null = null;
/** Where somebody was led, until the site has let them stay. */
let lastTaken: Parked | null = null;
const listeners = createListeners();

/** Parks a target in place of any older one: whoever taps twice wants what was tapped last. */
export function setPendingTarget(target: PendingTarget, at = Date.now()): void {
  parked = { target, at };
  listeners.call();
}

/** Takes the target out; one that has waited too long, or for somebody else, is gone. */
export function takePendingTarget(employeeId: string | null = null, now = Date.now()): PendingTarget | null {
  const isMeant = ({ at, owner = employeeId }: Parked) => now - at <= PENDING_TTL_MS && owner === employeeId;
  lastTaken = parked && isMeant(parked) ? parked : null;
  parked = null;
  return lastTaken?.target ?? null;
}

/** The site has let the person stay, or they leave by themselves: nothing will lead them back. */
export function forgetTaken(): void {
  lastTaken = null;
}

/** Parks what was taken last once more, for somebody who was turned away from it, unless they want something newer. */
export function parkAgain(owner: string): void {
  if (lastTaken) parked ??= { ...lastTaken, owner };
}

export const onPendingTarget = listeners.add;
