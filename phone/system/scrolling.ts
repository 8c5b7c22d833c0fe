import type { View, Views } from './views';

/** How far each list has been scrolled. */
export class Scrolling {
  private readonly tops = new Map<number, number>();

  constructor(private readonly views: Views) {}

  topOf = (list: View): number => this.tops.get(list.tag) ?? 0;

  /** A list that has got higher, or its rows lower, moves back to its end. */
  settle() {
    for (const view of this.views.inFront()) if (this.tops.has(view.tag)) this.move(view, this.topOf(view));
  }

  /** Moves a list as far as it goes, and tells the app in the way that the event says. */
  move(list: View, to: number, event = 'topScroll') {
    const { width, height } = this.views.boxOf(list);
    const content = list.kids.map((kid) => this.views.boxOf(kid)).at(-1);
    const contentSize = { width: content?.width ?? width, height: content?.height ?? height };
    const y = Math.max(0, Math.min(to, contentSize.height - height));
    if (event === 'topScroll' && y === this.tops.get(list.tag)) return;
    this.tops.set(list.tag, y);
    this.views.event(list, event, {
      contentOffset: { x: 0, y },
      contentSize,
      layoutMeasurement: { width, height },
      contentInset: { top: 0, left: 0, bottom: 0, right: 0 },
      zoomScale: 1,
      // A list that moves by itself takes no press away from what lies in it.
      responderIgnoreScroll: true,
    });
  }
}
