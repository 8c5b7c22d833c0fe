/** How large a face is in a list. */
export const SIZE = 48;

export const circle = (size: number) => ({ width: size, height: size, borderRadius: size / 2 });

export const shapes = {
  clip: { overflow: 'hidden' },
  centred: { alignItems: 'center', justifyContent: 'center' },
} as const;
