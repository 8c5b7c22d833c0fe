import { type Box, isShown, layOut } from './layout';
import type { Part, System } from './system';

export type Props = Record<string, unknown>;
export type View = { tag: number; name: string; props: Props; handle: unknown; kids: View[] };
type Tell = (handle: unknown, event: string, data: Props) => void;
type Answer = (...box: number[]) => void;

export const SCREEN = { width: 390, height: 844 };
export const INSETS = { top: 24, right: 0, bottom: 0, left: 0 };

const copy = (view: View, props: Props = {}, kids = view.kids): View => ({
  ...view,
  props: { ...view.props, ...props },
  kids: [...kids],
});

/** Adds the views, and all that stands in them, unless another screen covers it. */
function uncovered(views: View[], found: View[]): View[] {
  for (const view of views) {
    if (!isShown(view) || view.props?.activityState === 0) continue;
    found.push(view);
    uncovered(view.name === 'RNSScreenStack' ? view.kids.slice(-1) : view.kids, found);
  }
  return found;
}

/** What shows on the screen. Nothing is drawn. */
export class Views {
  /** Called whenever something else shows. */
  onChange = () => {};
  /** What happens when a view of some kind shows for the first time. */
  onFirst: Record<string, (view: View) => unknown> = {};
  /** Does what the app has a view do by itself, such as scrolling. */
  obey: (view: View, command: string, given: unknown[]) => void = () => {};
  /** Called when everything has got its place. */
  onLaidOut = () => {};
  /** The system's own alert, which covers all else. */
  dialog: View[] = [];
  /** What comes of an alert that nobody answers. */
  leaveAlert = () => {};
  /** By which the app knows the window that it draws in. */
  root = 11;
  private covered = 0;
  /** The views that have asked where they are on the screen, as only those do that make room for the keyboard. */
  private readonly avoiding = new Set<number>();
  private shown: View[] = [];
  private boxes = new Map<number, Box>();
  private isLaidOut = true;
  private tell: Tell = () => {};

  constructor(private readonly system: System) {
    system.world.nativeFabricUIManager = this.manager();
  }

  /** Tells the app what has happened to a view. */
  event(view: View, type: string, data: Props = {}, afterMs = 0) {
    this.system.later(() => this.tell(view.handle, type, { target: view.tag, ...data }), afterMs);
  }

  /** All that is in front, the last one highest. Screens and windows cover what lies below them, other apps everything. */
  inFront(): View[] {
    if (this.system.state === 'background') return [];
    if (this.dialog.length) return this.dialog;
    const all = uncovered(this.shown, []);
    const window = all.findLast(({ name }) => name === 'RCTModalHostView');
    return window ? uncovered([window], []) : all;
  }

  /** Takes the lower part of the screen. Only some views make room for it. */
  cover(height: number) {
    this.covered = height;
    this.layOut();
  }

  viewPositionInWindow = async (tag: number): Promise<Box> => {
    this.avoiding.add(tag);
    return { x: 0, y: 0, ...SCREEN };
  };

  boxOf({ tag }: View): Box {
    if (!this.isLaidOut) this.layOut();
    return this.boxes.get(tag) ?? { x: 0, y: 0, width: 0, height: 0 };
  }

  /** How code asks where a view is. */
  measures(): Part {
    const boxOf = (view: View): number[] => Object.values(this.boxOf(view));
    return {
      measure: (view: View, answer: Answer) => answer(...boxOf(view), 0, 0),
      measureInWindow: (view: View, answer: Answer) => answer(...boxOf(view)),
      measureLayout: (view: View, _: View, __: unknown, answer: Answer) => answer(...boxOf(view)),
      getBoundingClientRect: boxOf,
      compareDocumentPosition: () => 0,
      setNativeProps: () => {},
    };
  }

  private find(tag: number, views: View[]): View | null {
    for (const view of views) {
      const found = view.tag === tag ? view : this.find(tag, view.kids);
      if (found) return found;
    }
    return null;
  }

  private layOut() {
    this.isLaidOut = true;
    const place = (view: View, box: Box) => {
      const { x, y, width, height } = this.boxes.get(view.tag) ?? {};
      if (x === box.x && y === box.y && width === box.width && height === box.height) return;
      this.boxes.set(view.tag, box);
      if (view.props?.onLayout) this.event(view, 'topLayout', { layout: box });
      if (width === undefined) this.onFirst[view.name]?.(view);
    };
    const cover = { height: this.covered, makesRoom: ({ tag }: View) => this.avoiding.has(tag) };
    for (const view of this.shown) layOut(view, { x: 0, y: 0, ...SCREEN }, cover, place);
    this.onLaidOut();
  }

  private show(views: View[]) {
    this.shown = views;
    this.onChange();
    if (this.isLaidOut) this.system.later(() => this.isLaidOut || this.layOut());
    this.isLaidOut = false;
  }

  /** What React builds the screen with. */
  private manager(): Part {
    const nothing = ['configureNextLayoutAnimation', 'sendAccessibilityEvent', 'setIsJSResponder'];
    return {
      createNode: (tag: number, name: string, _: number, props: Props, handle: unknown): View => {
        return { tag, name, props, handle, kids: [] };
      },
      cloneNode: (view: View) => copy(view),
      cloneNodeWithNewChildren: (view: View, kids: View[] = []) => copy(view, {}, kids),
      cloneNodeWithNewProps: (view: View, props: Props) => copy(view, props),
      cloneNodeWithNewChildrenAndProps: (view: View, first: View[] | Props, second?: Props) =>
        Array.isArray(first) ? copy(view, second, first) : copy(view, first, []),
      createChildSet: () => [],
      appendChild: (parent: View, kid: View) => {
        parent.kids.push(kid);
        return parent;
      },
      appendChildToSet: (set: View[], kid: View) => void set.push(kid),
      completeRoot: (root: number, views: View[]) => root === this.root && this.show(views),
      registerEventHandler: (handler: Tell) => {
        this.tell = handler;
      },
      dispatchCommand: (view: View, command: string, given: unknown[]) => this.obey(view, command, given),
      ...this.measures(),
      ...Object.fromEntries(nothing.map((name) => [name, () => {}])),
      findNodeAtPoint: () => {},
      getRelativeLayoutMetrics: () => {},
      findShadowNodeByTag_DEPRECATED: (tag: number) => this.find(tag, this.shown),
      unstable_DefaultEventPriority: 16,
      unstable_DiscreteEventPriority: 1,
      unstable_ContinuousEventPriority: 4,
      unstable_IdleEventPriority: 268435456,
      unstable_getCurrentEventPriority: () => 16,
    };
  }
}
