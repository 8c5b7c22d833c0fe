/** The phone's system draws its own dialogs; only the browser needs someone to draw them. */
export function DialogHost() {
  return null;
}
