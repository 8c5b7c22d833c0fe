import type { AppActivity } from '@/platform/app-state';

/** The handle of a call's media room. Only what draws its people and pictures looks inside. */
export type MediaRoom = object;

/** Where a call sounds; a device may list others, which the app doesn't choose by itself. */
export type CallOutput = 'earpiece' | 'speaker';

/** Whether the screen should go dark near the ear: only while somebody may hold the phone there. */
export const wantsProximity = (hasCallAudio: boolean, output: CallOutput, activity: AppActivity): boolean =>
  hasCallAudio && output === 'earpiece' && activity !== 'background';
