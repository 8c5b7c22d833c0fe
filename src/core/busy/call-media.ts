import type { AppActivity } from '@/platform/app-state';
import type { CallOutput } from '@/platform/call-audio';

/** The handle of a call's media room. Only what draws its people and pictures looks inside. */
export type MediaRoom = object;

/** Whether the screen should go dark near the ear: only while somebody may hold the phone there. */
export const wantsProximity = (hasCallAudio: boolean, output: CallOutput, activity: AppActivity): boolean =>
  hasCallAudio && output === 'earpiece' && activity !== 'background';
