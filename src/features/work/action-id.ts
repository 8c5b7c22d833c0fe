import { newId } from '@/platform/id';

/** Names one press to the site, which carries out a write once however often it arrives. Each press takes a new one. */
export const newActionId = newId;
