/**
 * Tells a list where it is once it shows again. It hears of the end of a scroll a moment late: when somebody has opened
 * a row by then, its screen is hidden, so it takes itself to be at the top, and would draw only the rows there.
 */
export function retellScrollPlaces(): void {
  const hidden = new WeakSet<Element>();
  const sizes = new ResizeObserver((changes) => {
    for (const { target, contentRect } of changes) {
      if (!contentRect.height) hidden.add(target);
      else if (hidden.delete(target)) target.dispatchEvent(new Event('scroll'));
    }
  });
  const watch = ({ target }: Event) => target instanceof Element && sizes.observe(target);
  addEventListener('scroll', watch, { capture: true, passive: true });
}
