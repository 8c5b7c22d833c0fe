import { setTimeout as wait } from 'node:timers/promises';
import type { Random } from '../src/core/random.fixture';
import { Keyboard } from './system/keyboard';
import { isScroller, textOf } from './system/layout';
import { Scrolling } from './system/scrolling';
import type { System } from './system/system';
import type { Props, View, Views } from './system/views';

export type Words = string | RegExp;

const PATIENCE_MS = 30_000;
const FRAME_MS = 16;
/** Nobody does anything sooner than that after they have seen it. */
const REACTION_MS = 100;
/** How long a finger rests before that means more than a press. */
const LONG_MS = 600;

const fits = (words: Words, said: unknown) =>
  typeof said === 'string' && (typeof words === 'string' ? said === words : words.test(said));

const isDisabled = ({ props }: View) => !!(props?.accessibilityState as { disabled?: boolean } | undefined)?.disabled;
const isPressable = ({ name, props, handle }: View) =>
  typeof handle === 'function' || !!(props?.accessible || props?.focusable) || name === 'AndroidTextInput';
const holds = (view: View, tag: number): boolean => view.tag === tag || view.kids.some((kid) => holds(kid, tag));

/** What somebody sees on a phone, and does with it. */
export class Person {
  private readonly keyboard: Keyboard;
  private readonly scrolling: Scrolling;

  constructor(
    private readonly system: System,
    private readonly views: Views,
  ) {
    this.keyboard = new Keyboard(system, views);
    this.scrolling = new Scrolling(views);
    views.obey = (view, command, given) => this.obey(view, command, given);
    views.onLaidOut = () => this.scrolling.settle();
  }

  /** All that can be read now, and the names of what can't. */
  reads(): string {
    const said = this.views
      .inFront()
      .map((view) => (view.name === 'RCTText' ? textOf(view) : view.props?.accessibilityLabel));
    return said.filter(Boolean).join(' | ');
  }

  /** Waits until something shows. */
  async sees(words: Words): Promise<void> {
    await this.find(words);
  }

  /** Presses what has these words, as soon as it shows. */
  async press(words: Words): Promise<void> {
    await this.touch(await this.reach(words));
  }

  /** The same, and at once again at that place, where something else with these words has come to lie. */
  async pressTwice(words: Words): Promise<void> {
    const first = await this.reach(words);
    await this.touch(first);
    await this.until(() => !this.views.inFront().some(({ tag }) => tag === first.tag), `${words} stays`);
    await this.touch(await this.find(words), FRAME_MS, first.tag);
  }

  /** Leaves the finger on what has these words. */
  async hold(words: Words): Promise<void> {
    await this.touch(await this.reach(words), LONG_MS);
  }

  /** Does something of all that can be done now, and tells what it was. */
  async doAnything({ chance, oneOf, below }: Random): Promise<string> {
    const able = this.views.inFront().filter((view) => isPressable(view) && !isDisabled(view));
    if (chance(0.12) || !able.length) {
      this.back();
    } else if (this.list() && chance(0.08)) {
      await this.scroll(below(1200) - 500);
    } else {
      const view = oneOf(able);
      if (view.name === 'AndroidTextInput') this.enter(view, oneOf(['你好', '12', 'lin@example.com', '']));
      else await this.touch(view, chance(0.1) ? LONG_MS : FRAME_MS);
      return String(view.props.accessibilityLabel ?? view.props.text ?? view.name);
    }
    await wait(below(300));
    return 'back or on';
  }

  private async touch(view: View, ms = FRAME_MS, at = view.tag): Promise<void> {
    if (typeof view.handle === 'function') return view.handle();
    // Nothing is laid out here: each view lies elsewhere than the others.
    const place = { pageX: 1, pageY: 100 * at, locationX: 1, locationY: 1 };
    const touch = { identifier: 0, target: view.tag, ...place, force: 0 };
    const event = (name: string, touches: Props[]) => {
      const changed = { ...touch, timestamp: Date.now() };
      this.views.event(view, name, { ...changed, touches, changedTouches: [changed], targetTouches: touches });
    };
    event('topTouchStart', [{ ...touch, timestamp: Date.now() }]);
    await wait(ms);
    event('topTouchEnd', []);
    await wait(FRAME_MS);
  }

  /** Writes in the field of that name, or in the last one, in place of what stands there. */
  async write(text: string, field: Words = /.*/): Promise<void> {
    const view = await this.reach(field, ({ name }) => name === 'AndroidTextInput');
    this.enter(view, text);
    await wait(FRAME_MS);
  }

  private enter(field: View, text: string) {
    this.keyboard.focus(field);
    this.views.event(field, 'topChange', { text, eventCount: 1 });
  }

  /** The system's way back. It closes the keyboard first, then a window above the screens. A question waits for its answer. */
  back() {
    if (this.keyboard.close() || this.views.dialog.length) return;
    const [first] = this.views.inFront();
    if (first?.name === 'RCTModalHostView') this.views.event(first, 'topRequestClose');
    else this.system.tell('hardwareBackPress');
  }

  /** Follows a link in another app. */
  follow(url: string) {
    this.system.tell('url', { url });
  }

  /** Pushes the list in front so far up, a little with every frame. */
  async scroll(by: number): Promise<void> {
    await this.until(() => !!this.list(), 'Nothing scrolls');
    const list = this.list()!;
    const from = this.scrolling.topOf(list);
    this.scrolling.move(list, from, 'topScrollBeginDrag');
    for (let part = 1; part <= 5; part++) {
      this.scrolling.move(list, from + (by * part) / 5);
      await wait(FRAME_MS);
    }
    this.scrolling.move(list, from + by, 'topScrollEndDrag');
  }

  /** How far up the list in front has been pushed. */
  scrolled = (): number => this.scrolling.topOf(this.list()!);

  private list = () => this.highest((view) => isScroller(view) && !view.name.includes('Horizontal'));

  /** What the app has a view do by itself. */
  private obey(view: View, command: string, given: unknown[]) {
    const commands: Record<string, () => void> = {
      focus: () => this.keyboard.focus(view),
      blur: () => this.keyboard.blur(view),
      setTextAndSelection: () => {},
      scrollTo: () => this.scrolling.move(view, given[1] as number),
      scrollToEnd: () => this.scrolling.move(view, Number.POSITIVE_INFINITY),
      flashScrollIndicators: () => {},
      // How a press looks.
      hotspotUpdate: () => {},
      setPressed: () => {},
    };
    const known = commands[command];
    if (known) known();
    else this.system.fail(new Error(`No part of the phone lets ${view.name} ${command}`));
  }

  /** Whether something is called so, or says it. */
  private says(view: View, words: Words): boolean {
    const { name, props } = view;
    if (fits(words, props?.accessibilityLabel)) return true;
    if (name === 'RCTText') return fits(words, textOf(view));
    if (name !== 'AndroidTextInput') return false;
    const label = props.accessibilityLabelledBy;
    const isLabelled = label && this.highest((one) => one.props?.nativeID === label && this.says(one, words));
    return !!isLabelled || fits(words, props.text) || fits(words, props.placeholder);
  }

  /** What lies highest among all that fits. */
  private highest(isIt: (view: View) => boolean): View | undefined {
    return this.views.inFront().findLast(isIt);
  }

  private async find(words: Words, isIt: (view: View) => boolean = () => true): Promise<View> {
    const look = () => this.highest((view) => isIt(view) && this.says(view, words));
    await this.until(() => !!look(), `${words} doesn't show`);
    return look()!;
  }

  /** The same for what one is about to touch, once it can be and moves no more. */
  private async reach(words: Words, isIt?: (view: View) => boolean): Promise<View> {
    const view = await this.find(words, isIt);
    await wait(REACTION_MS);
    await this.until(() => !this.keyboard.moves, 'The keyboard never rests');
    const isOff = () => this.views.inFront().some((one) => isDisabled(one) && holds(one, view.tag));
    await this.until(() => !isOff(), `${words} can't be used`);
    return this.find(words, isIt);
  }

  private async until(holds: () => boolean, otherwise: string) {
    for (const end = Date.now() + PATIENCE_MS; !holds(); await wait(FRAME_MS))
      if (Date.now() > end) throw new Error(`${otherwise}: ${this.reads().slice(-800)}`);
  }
}
