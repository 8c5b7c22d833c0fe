const CHOICES = '[role=checkbox], [role=radio], [role=tab]';

/** Lets the space bar tick and choose what has the focus, for which the browser knows it only from controls of its own. */
export function pressBySpace(): void {
  document.addEventListener('keydown', (event) => {
    const { key, target, repeat } = event;
    if (key !== ' ' || !(target instanceof HTMLElement) || !target.matches(CHOICES)) return;
    if (target instanceof HTMLInputElement) return;
    // The page would scroll.
    event.preventDefault();
    if (!repeat) target.click();
  });
}
