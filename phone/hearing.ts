import { textOf } from './system/layout';
import type { View, Views } from './system/views';

/** The letters of icon fonts, which say nothing. */
const ICONS = /[\u{e000}-\u{f8ff}\u{f0000}-\u{ffffd}]/gu;

const isField = ({ name }: View) => name === 'AndroidTextInput';
const isPassedOver = ({ props }: View) => props?.importantForAccessibility === 'no-hide-descendants';
const isStop = (view: View) =>
  isField(view) || !!(view.props?.accessible || view.props?.focusable) || (view.name === 'RCTText' && !!textOf(view));

/** What a screen reader says of a view by itself. A field's own label would go unsaid as soon as it holds a text. */
function heard(view: View): string {
  if (isPassedOver(view) || isField(view)) return '';
  const { name, props, kids } = view;
  if (props?.accessibilityLabel) return String(props.accessibilityLabel);
  return name === 'RCTText' ? textOf(view).replace(ICONS, '').trim() : kids.map(heard).join(' ').trim();
}

/** The stops of a screen reader at which it has nothing to say, or only what the field below says, too. */
export function idleStops(views: Views): string[] {
  const all = views.inFront();
  const labels = new Map(all.map((view) => [view.props?.nativeID, view]));
  const ofFields = new Set(all.filter(isField).map(({ props }) => props?.accessibilityLabelledBy));
  const idle: string[] = [];
  const done = new Set<number>();
  let last = '';
  for (const view of all) {
    const stops = isStop(view);
    if (done.has(view.tag) || isPassedOver(view) || stops) for (const kid of view.kids) done.add(kid.tag);
    if (!stops || done.has(view.tag) || isPassedOver(view)) continue;
    const label = labels.get(view.props?.accessibilityLabelledBy);
    const said = heard(view) || (label ? textOf(label) : '');
    if (!said) idle.push(`${view.name} after "${last}"`);
    if (view.props?.nativeID && ofFields.has(view.props.nativeID)) idle.push(`"${said}" before its field`);
    last = said;
  }
  return idle;
}
