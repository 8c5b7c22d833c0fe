import { pad2 } from '@/i18n/date-texts';

export type Box = { width: number; height: number };

const DEFAULT_RATIO = 16 / 9;

/** The room that a video has in a chat. */
export const CHAT_VIDEO_BOX: Box = { width: 260, height: 300 };

/** A picture's shape, within what a frame can take; null while its size isn't known. */
export const clipRatio = ({ width, height }: Partial<Box> = {}): number | null =>
  width && height && width > 0 && height > 0 ? Math.min(Math.max(width / height, 0.25), 4) : null;

/** The largest frame of a shape that fits into a box. */
export function fitFrame(ratio: number | null, box: Box): Box {
  const shape = ratio ?? DEFAULT_RATIO;
  const width = Math.max(1, Math.min(box.width, box.height * shape));
  return { width: Math.round(width), height: Math.round(width / shape) };
}

/** Seconds as a player shows them: 1:05, or 1:02:05. */
export function formatClipTime(seconds: number): string {
  const whole = Number.isFinite(seconds) && seconds > 0 ? Math.floor(seconds) : 0;
  const [hours, minutes, rest] = [Math.floor(whole / 3600), Math.floor(whole / 60) % 60, pad2(whole % 60)];
  return hours ? `${hours}:${pad2(minutes)}:${rest}` : `${minutes}:${rest}`;
}
