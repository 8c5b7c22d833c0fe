/** A screen reader hears only what comes into a region that it knows already. */
const KNOWN_AFTER_MS = 100;
const SAID_AFTER_MS = 10_000;

let region: HTMLElement | null = null;

function openRegion(): HTMLElement {
  const opened = document.createElement('div');
  opened.role = 'log';
  opened.style.cssText = 'position: fixed; width: 1px; height: 1px; overflow: hidden; font-size: 0';
  return document.body.appendChild(opened);
}

export function announce(text: string): void {
  region ??= openRegion();
  const line = document.createElement('div');
  line.textContent = text;
  setTimeout(() => region?.append(line), KNOWN_AFTER_MS);
  setTimeout(() => line.remove(), SAID_AFTER_MS);
}
