import { setPendingTarget } from '@/core/links/pending-target';
import { getRouteContext } from '@/core/links/route-context';
import { ownStorage } from '@/core/session/own-storage';
import { type PickedFile, pickedMeanwhile, pickFromCamera } from '@/platform/file-pickers';
import { addLocalFiles } from './attachments.data';

/** The draft for which files are being chosen in another app: the system may end this one behind it. */
const stored = ownStorage<{ draftKey: string; route: string; cameraAt?: number } | null>('vl.picking');

/** Attaches what the picker gives. False when it may not open. */
export async function attachFrom(picker: () => Promise<PickedFile[] | null>, draftKey: string): Promise<boolean> {
  const cameraAt = picker === pickFromCamera ? Date.now() : undefined;
  stored.write({ draftKey, route: getRouteContext().path, cameraAt });
  const files = await picker().finally(() => stored.write(null));
  if (files) addLocalFiles(draftKey, files);
  return files !== null;
}

/** Attaches what was chosen while the app had ended, and leads back to where it belongs. */
export async function attachLeftFiles(employeeId: string): Promise<void> {
  const left = await stored.takeUp(employeeId);
  stored.write(null);
  const files = left ? await pickedMeanwhile(left.cameraAt) : [];
  if (!left || !files.length) return;
  addLocalFiles(left.draftKey, files);
  setPendingTarget({ kind: 'route', route: left.route });
}
