import { newId } from '@/platform/id';

/** Names a write to the site, which carries it out once however often it arrives; see `writeOnce`. */
export const newActionId = newId;
