import type { Portrait } from './portraits';

/** Some people have a picture; everybody else goes by the name's initial. */
export const PORTRAITS: Record<string, Portrait> = {
  chen: { ground: '#DCE8F5', shirt: '#3B5FA0', skin: '#F2CDB2', hair: '#2B2326', style: 'short', glasses: true },
  wei: { ground: '#F6E3DD', shirt: '#B4574C', skin: '#F5D5BF', hair: '#3A2620', style: 'long' },
  song: { ground: '#E3EFE4', shirt: '#4C7A5B', skin: '#F0C9AC', hair: '#26211F', style: 'bob' },
  he: { ground: '#EEE7F8', shirt: '#6453A3', skin: '#EFC6A6', hair: '#221D20', style: 'parted' },
  tang: { ground: '#FBEFD9', shirt: '#C88A2E', skin: '#F6D8C3', hair: '#4A2F25', style: 'bun' },
  amelia: { ground: '#DFF0F0', shirt: '#2F7C80', skin: '#F3CFB4', hair: '#2E2527', style: 'long', glasses: true },
  ben: { ground: '#E8E6F2', shirt: '#4A4E69', skin: '#F2D0B8', hair: '#6B4A32', style: 'short' },
  priya: { ground: '#FBE8E4', shirt: '#A84B5F', skin: '#C98F68', hair: '#1F1A1C', style: 'long' },
};

/** The colours of an assistant whose owner chose a picture for it. */
export const EMBLEMS: Record<string, [ground: string, ink: string]> = { chen: ['#2B3A67', '#9CC4FF'] };
