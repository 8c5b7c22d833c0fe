import type { Props, View } from './views';

export type Box = { x: number; y: number; width: number; height: number };

const num = (value: unknown): number | undefined => (typeof value === 'number' ? value : undefined);
const isRow = ({ props }: View) => String(props?.flexDirection ?? '').startsWith('row');
export const isScroller = ({ name }: View) => /ScrollView$/.test(name);
export const isShown = ({ props }: View) => props?.display !== 'none';
const isLoose = ({ props }: View) => props?.position === 'absolute';
const grows = ({ props }: View) => num(props?.flex) ?? num(props?.flexGrow) ?? 0;
const shrinks = ({ props }: View) => num(props?.flex) ?? num(props?.flexShrink) ?? 0;

/** A padding or margin on one side, however it was written. */
function edge(props: Props | null, kind: 'padding' | 'margin', side: 'Top' | 'Bottom' | 'Left' | 'Right'): number {
  const both = side === 'Top' || side === 'Bottom' ? 'Vertical' : 'Horizontal';
  return num(props?.[kind + side]) ?? num(props?.[kind + both]) ?? num(props?.[kind]) ?? 0;
}
const across = (props: Props | null, kind: 'padding' | 'margin') =>
  edge(props, kind, 'Left') + edge(props, kind, 'Right');
const along = (props: Props | null, kind: 'padding' | 'margin') =>
  edge(props, kind, 'Top') + edge(props, kind, 'Bottom');

export const textOf = ({ props, kids }: View): string =>
  typeof props?.text === 'string' ? props.text : kids.map(textOf).join('');

/** A letter of Chinese is as wide as high, others about half as wide. */
function textHeight(view: View, width: number): number {
  const size = num(view.props?.fontSize) ?? 14;
  const lines = textOf(view)
    .split('\n')
    .map((line) => Math.ceil((line.replace(/[^\x20-\xff]/g, 'mm').length * size) / 2 / Math.max(width, size)) || 1)
    .reduce((sum, count) => sum + count, 0);
  const most = num(view.props?.numberOfLines) || Number.POSITIVE_INFINITY;
  return Math.min(lines, most) * (num(view.props?.lineHeight) ?? size * 1.3);
}

// Views never change: what React draws anew is a copy.
const known = new WeakMap<View, { width: number; height: number }>();
const placed = new WeakMap<View, Box & { covered: number }>();

/** How high a view would be by itself in so much width. */
function ownHeight(view: View, width: number): number {
  const found = known.get(view);
  if (found?.width === width) return found.height;
  const { props } = view;
  const height = num(props?.height) ?? Math.max(contentHeight(view, width), num(props?.minHeight) ?? 0);
  const limited = Math.min(height, num(props?.maxHeight) ?? height);
  known.set(view, { width, height: limited });
  return limited;
}

function contentHeight(view: View, width: number): number {
  if (view.name === 'RCTText') return textHeight(view, width);
  const inside = width - across(view.props, 'padding');
  const kids = view.kids.filter((kid) => isShown(kid) && !isLoose(kid));
  const widths = widthsOf(view, kids, inside);
  const heights = kids.map((kid, index) => ownHeight(kid, widths[index]!) + along(kid.props, 'margin'));
  const gaps = Math.max(0, kids.length - 1) * (num(view.props?.rowGap) ?? num(view.props?.gap) ?? 0);
  const content = isRow(view) ? Math.max(0, ...heights) : heights.reduce((sum, height) => sum + height, gaps);
  return content + along(view.props, 'padding');
}

/** In a row, what has no width of its own shares the rest. */
function widthsOf(view: View, kids: View[], inside: number): number[] {
  const own = kids.map(({ props }) => num(props?.width));
  if (!isRow(view)) return kids.map(({ props }, index) => own[index] ?? inside - across(props, 'margin'));
  const taken = own.reduce<number>((sum, width) => sum + (width ?? 0), 0);
  const share = Math.max(0, inside - taken) / Math.max(1, own.filter((width) => width === undefined).length);
  return own.map((width) => width ?? share);
}

/** Shares the height that is left over among those that grow, or takes what is missing from those that shrink. */
function heightsOf(kids: View[], widths: number[], inside: number): number[] {
  const heights = kids.map((kid, index) => (num(kid.props?.flex) ? 0 : ownHeight(kid, widths[index]!)));
  const margins = kids.reduce((sum, kid) => sum + along(kid.props, 'margin'), 0);
  const spare = inside - margins - heights.reduce((sum, height) => sum + height, 0);
  const weights = kids.map(spare > 0 ? grows : shrinks);
  const all = weights.reduce((sum, weight) => sum + weight, 0);
  return all ? heights.map((height, index) => Math.max(0, height + (spare * weights[index]!) / all)) : heights;
}

/** How much of the window the keyboard covers, and the views that make room for it, which reach down to its edge. */
export type Cover = { height: number; makesRoom: (view: View) => boolean };

/** A rough layout: good enough for lists to know their rows, and for scrolling. Tells of each view's place in its parent. */
export function layOut(view: View, box: Box, cover: Cover, tell: (view: View, box: Box) => void) {
  tell(view, box);
  const { width, height, covered } = placed.get(view) ?? {};
  if (width === box.width && height === box.height && covered === cover.height) return;
  placed.set(view, { ...box, covered: cover.height });
  const { props } = view;
  const room = cover.makesRoom(view) ? cover.height : 0;
  const rest = room ? { ...cover, height: 0 } : cover;
  const inside = { width: box.width - across(props, 'padding'), height: box.height - along(props, 'padding') - room };
  const kids = view.kids.filter((kid) => isShown(kid) && !isLoose(kid));
  const widths = widthsOf(view, kids, inside.width);
  const heights = isRow(view)
    ? kids.map(({ props: own }) => num(own?.height) ?? inside.height)
    : isScroller(view)
      ? kids.map((kid, index) => ownHeight(kid, widths[index]!))
      : heightsOf(kids, widths, inside.height);
  let [x, y] = [edge(props, 'padding', 'Left'), edge(props, 'padding', 'Top')];
  for (const [index, kid] of kids.entries()) {
    const [width, height] = [widths[index]!, heights[index]!];
    layOut(kid, { x, y: y + edge(kid.props, 'margin', 'Top'), width, height }, rest, tell);
    if (isRow(view)) x += width + (num(props?.columnGap) ?? num(props?.gap) ?? 0);
    else y += height + along(kid.props, 'margin') + (num(props?.rowGap) ?? num(props?.gap) ?? 0);
  }
  for (const kid of view.kids.filter((one) => isShown(one) && isLoose(one)))
    layOut(kid, looseBox(kid, box), rest, tell);
}

function looseBox(kid: View, { width: room, height: space }: Box): Box {
  const { left, right, top, bottom, width: own, height: high } = kid.props;
  const width = num(own) ?? room - (num(left) ?? 0) - (num(right) ?? 0);
  const isStretched = num(top) !== undefined && num(bottom) !== undefined;
  const height = num(high) ?? (isStretched ? space - num(top)! - num(bottom)! : ownHeight(kid, width));
  return { x: num(left) ?? 0, y: num(top) ?? space - height - (num(bottom) ?? space - height), width, height };
}
