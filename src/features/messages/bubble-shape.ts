import { color, radius, space } from '@/ui';

/** The bubbles of a chat: one's own on the right, the others' on the left, each with its tail. */
export const bubbleShape = {
  bubble: { maxWidth: '86%', paddingHorizontal: space.l, paddingVertical: 10, borderRadius: radius.bubble },
  mine: { alignSelf: 'flex-end', borderTopRightRadius: radius.bubbleTail, backgroundColor: color.accentSurface },
  theirs: { alignSelf: 'flex-start', borderTopLeftRadius: radius.bubbleTail, backgroundColor: color.surface },
} as const;
