import { setCallProximity } from '@/platform/call-audio';

const held = new Set<string>();
let isDark = false;

/** Lets the screen go dark near the ear while somebody holds the phone there, whichever call it is for. */
export function holdToEar(call: 'voice' | 'meeting', isHeld: boolean): void {
  if (isHeld) held.add(call);
  else held.delete(call);
  if (isDark === held.size > 0) return;
  isDark = !isDark;
  setCallProximity(isDark).catch(() => {});
}
