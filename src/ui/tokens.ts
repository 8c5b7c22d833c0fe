/** The palette. Alpha comes last: 66 is 40 %, 33 is 20 %. */
export const color = {
  brand: '#6828F3',
  brandHover: '#7536F5',
  brandActive: '#571FDB',
  brandSoft: '#EFE9FF',
  accentSurface: '#ECEAF1',
  accentSurfaceMuted: '#F3F1F8',
  accentBorder: '#DFDBEA',
  accentInk: '#5E4F8C',
  avatarHuman: '#E8E4F0',
  bg: '#F3F2F6',
  bgMuted: '#F3F2F6',
  chatFlowBg: '#F8F7FA',
  surface: '#FFFFFF',
  cardZoneBg: '#FBFCFE',
  cardBorder: '#EBEBEB',
  /** Pressed rows and tiles that lie on `bg`. */
  bgActive: '#EDEAF4',
  /** Pressed rows and controls that lie on `surface`. */
  bgHover: '#F0EEF7',
  textPrimary: '#1A1A1A',
  textSecondary: '#6B6B6B',
  textTertiary: '#999999',
  textInverse: '#FFFFFF',
  border: '#E5E5E5',
  borderLight: '#EBEBEB',
  borderStrong: '#D8D5DE',
  divider: '#EDEDEB',
  danger: '#E54D42',
  dangerSoft: '#FBEEED',
  dangerSolidPressed: '#C83F36',
  /** Dots and numbers that say how much is unread; danger is for what went wrong or destroys. */
  unread: '#E54D42',
  success: '#3BA55C',
  successInk: '#347050',
  warning: '#B7791F',
  warningBg: '#FFF8EB',
  brandSecondary: '#048BF9',
  brandSecondaryInk: '#0568BA',
  brandSecondarySurface: '#E8F4FE',
  scrim: '#00000066',
  scrimMenu: '#1A1A1A33',
} as const;

/** Ink colours of the states a task, request or other work object can be in. */
export const statusInk = {
  progress: '#3B5FA0',
  completed: '#347050',
  overdue: '#DC2626',
  blocked: '#A44949',
  acceptance: '#80651E',
  request: '#6453A3',
  cancelled: '#434A56',
  neutral: '#6B6B6B',
  rejected: '#943F3F',
} as const;

/** The dark palette of the voice and meeting call screens. */
export const callColor = {
  backgroundTop: '#2B1A63',
  backgroundBottom: '#0F0B1F',
  glow: color.brand,
  text: '#FFFFFF',
  textSecondary: '#FFFFFFB8',
  textTertiary: '#FFFFFF80',
  control: '#FFFFFF24',
  controlPressed: '#FFFFFF40',
  controlOn: '#FFFFFF',
  controlOnInk: '#1A1A1A',
  panel: '#FFFFFF14',
  divider: '#FFFFFF1F',
  hangUp: '#E54D42',
  hangUpPressed: '#C83F36',
  answer: '#3BA55C',
  answerPressed: '#318A4D',
} as const;

/** What the video player draws over its picture. */
export const videoColor = {
  ink: '#FFFFFF',
  glass: '#1111118C',
  rail: '#FFFFFF47',
  railLoaded: '#FFFFFF73',
  pressed: '#FFFFFF29',
  shade: '#000000',
  shadeOpacity: 0.6,
} as const;

/** Left unset, so that text takes the system's font. */
export const font: { readonly family: string | undefined } = { family: undefined };

export const type = {
  display: { fontSize: 28, lineHeight: 36, fontWeight: '600' },
  pageTitle: { fontSize: 24, lineHeight: 32, fontWeight: '600' },
  navTitle: { fontSize: 17, lineHeight: 24, fontWeight: '600' },
  dialogTitle: { fontSize: 20, lineHeight: 28, fontWeight: '600' },
  listTitle: { fontSize: 16, lineHeight: 22, fontWeight: '500' },
  body: { fontSize: 14, lineHeight: 21, fontWeight: '400' },
  bodyStrong: { fontSize: 14, lineHeight: 21, fontWeight: '500' },
  value: { fontSize: 13, lineHeight: 20, fontWeight: '400' },
  label: { fontSize: 12, lineHeight: 18, fontWeight: '400' },
  tab: { fontSize: 11, lineHeight: 14, fontWeight: '600' },
  badge: { fontSize: 10, lineHeight: 12, fontWeight: '700' },
} as const;

export const space = { xxs: 2, xs: 4, s: 6, m: 8, l: 12, xl: 16, xxl: 24, xxxl: 32, gutter: 16 } as const;

export const radius = {
  pill: 999,
  card: 12,
  control: 8,
  button: 8,
  sheet: 18,
  dialog: 18,
  composer: 22,
  bubble: 16,
  bubbleTail: 8,
  tag: 6,
} as const;

export const shadow = { card: { elevation: 1 }, menu: { elevation: 8 } } as const;

/** The smallest height and width of anything that is touched. */
export const HIT = 44;

/** How far text follows the system's font scale; controls have room for no more. */
export const MAX_FONT_SCALE = 1.3;
/** The largest titles are large already, and share a line with buttons. */
export const MAX_TITLE_SCALE = 1.1;
