import { askRationale, explainBlocked, type Rationale } from '@/core/prompts/prompts';
import { t } from '@/i18n/locale';
import { openSystemSettings } from '@/platform/browser';
import type { MicrophonePermission } from '@/platform/captured-sound';
import { askMicrophonePermission, getMicrophonePermission } from '@/platform/microphone';

/** "declined" may be asked for again; "blocked" can only be changed in the system's settings. */
export type MicrophoneAccess = 'granted' | 'declined' | 'blocked';

const accessOf = ({ granted, canAskAgain }: MicrophonePermission): MicrophoneAccess => {
  if (granted) return 'granted';
  return canAskAgain ? 'declined' : 'blocked';
};

/** Asks nobody. */
export const microphoneAccessNow = async (): Promise<MicrophoneAccess> => accessOf(await getMicrophonePermission());

/**
 * Asks for the microphone, and says where to allow it once the system no longer asks. With a reason, that is explained
 * first.
 */
export async function ensureMicrophone(reason?: Rationale): Promise<MicrophoneAccess> {
  const access = await microphoneAccessNow();
  if (access === 'blocked')
    explainBlocked(t('无法使用麦克风'), t('请在系统设置中允许 Velmora 使用麦克风'), openSystemSettings);
  if (access !== 'declined' || (reason && !(await askRationale(reason)))) return access;
  return accessOf(await askMicrophonePermission());
}
