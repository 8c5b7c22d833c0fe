type Hair = 'short' | 'parted' | 'bob' | 'long' | 'bun';

export type Portrait = { ground: string; shirt: string; skin: string; hair: string; style: Hair; glasses?: boolean };

/** What lies behind the face and what falls over the forehead. */
const HAIR: Record<Hair, [back: string, front: string]> = {
  short: ['', 'M28 42c-2-20 8-28 20-28s22 8 20 28c-3-8-7-12-12-14-9 3-18 3-22 1-3 3-5 7-6 13z'],
  parted: ['', 'M28 44c-3-22 9-31 21-31 13 0 21 10 19 31-3-9-8-15-14-18-6 6-15 9-22 9-2 3-3 5-4 9z'],
  bob: [
    'M25 62c-3-32 4-49 23-49s26 17 23 49c-6 4-40 4-46 0z',
    'M30 42c0-13 7-20 18-20s18 7 18 20c-9-2-17-6-21-12-3 6-8 10-15 12z',
  ],
  long: ['M24 80c-3-46 3-67 24-67s27 21 24 67z', 'M30 42c0-13 7-20 18-20s18 7 18 20c-6-4-10-9-12-15-4 8-13 13-24 15z'],
  bun: ['M40 12a8 8 0 0 1 16 0v6H40z', 'M28 43c-2-20 8-28 20-28s22 8 20 28c-4-9-10-15-20-15s-16 6-20 15z'],
};

/** A drawn picture of a person, so that the sample enterprise has faces. */
export function drawPortrait({ ground, shirt, skin, hair, style, glasses }: Portrait): string {
  const [back, front] = HAIR[style];
  const shapes = [
    `<rect width="96" height="96" fill="${ground}"/>`,
    `<path d="${back}" fill="${hair}"/>`,
    `<path d="M12 100c0-20 14-30 36-30s36 10 36 30z" fill="${shirt}"/>`,
    `<path d="M40 58h16v13a8 8 0 0 1-16 0z" fill="${skin}"/>`,
    '<path d="M40 62c5 4 11 4 16 0v4c-5 3-11 3-16 0z" opacity=".12"/>',
    `<ellipse cx="48" cy="45" rx="18" ry="21" fill="${skin}"/>`,
    `<path d="${front}" fill="${hair}"/>`,
    '<g fill="#3A2A26"><circle cx="41" cy="47" r="1.8"/><circle cx="55" cy="47" r="1.8"/></g>',
    '<path d="M43 56c3 3 7 3 10 0" fill="none" stroke="#A4544C" stroke-width="1.8" stroke-linecap="round"/>',
    glasses
      ? '<g fill="none" stroke="#3A3A44" stroke-width="1.5"><circle cx="40.5" cy="47" r="5.5"/><circle cx="55.5" cy="47" r="5.5"/><path d="M46 47h4"/></g>'
      : '',
  ];
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="8 6 80 80" width="192" height="192">${shapes.join('')}</svg>`;
}

/** A drawn picture for an assistant whose owner chose one. */
export const drawEmblem = (ground: string, ink: string): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96" width="192" height="192"><rect width="96" height="96" fill="${ground}"/><g fill="none" stroke="${ink}" stroke-width="5"><circle cx="40" cy="48" r="17"/><circle cx="56" cy="48" r="17"/></g></svg>`;
