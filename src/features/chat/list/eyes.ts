import { isOptimistic } from '@/features/messages/message-model';
import type { TimelineRow } from './message-rows';

/** Where the first unread message is, as seen from the rows in view. */
type MarkerPlace = 'visible' | 'above' | 'below';

/** What a reader has seen of a list. Whoever is led to its end has not seen what is new above that. */
export class Eyes {
  private rows: readonly TimelineRow[] = [];
  private keys: ReadonlySet<string> = new Set();
  private marker: string | null = null;
  private place: MarkerPlace = 'visible';
  private hasSeenMarker = false;

  /**
   * Follows the rows, and which of them are in view, perhaps because a person has scrolled there. In a burst of messages
   * that happens with each of them: only as long as the first unread one is looked for, all rows are gone through.
   */
  look(rows: readonly TimelineRow[], marker: string | null, keys = this.keys, isByHand = false) {
    if (rows === this.rows && keys === this.keys) return;
    Object.assign(this, { rows, keys });
    const isSame = marker === this.marker;
    if (marker === null || (isSame && this.hasSeenMarker)) this.note(marker, 'visible', true);
    else this.lookFor(marker, isSame && isByHand);
  }

  private lookFor(marker: string, isByHand: boolean) {
    const { rows, keys } = this;
    const first = rows.findIndex(({ key }) => keys.has(key));
    const at = rows.findIndex(({ key }) => key === marker);
    // Other rows have taken the place of those that were in view.
    if (first < 0) return this.note(marker, 'visible', false);
    const place = keys.has(marker) ? 'visible' : at < first ? 'above' : 'below';
    // A quick hand moves a list by more than what is in view.
    const hasPassed = isByHand && this.place === 'below' && place === 'above';
    this.note(marker, place, place === 'visible' || hasPassed);
  }

  private note(marker: string | null, place: MarkerPlace, hasSeenMarker: boolean) {
    Object.assign(this, { marker, place, hasSeenMarker });
  }

  /** Where the first unread message is, as long as nobody has seen it. */
  get unseen(): 'above' | 'below' | null {
    return this.hasSeenMarker || this.place === 'visible' ? null : this.place;
  }

  /** Whether a row is in view. */
  sees(key: string): boolean {
    return this.keys.has(key);
  }

  /** Whether a row is further down than those in view. */
  isBelow(key: string): boolean {
    const last = this.rows.findLastIndex((row) => this.keys.has(row.key));
    return last >= 0 && this.rows.findIndex((row) => row.key === key) > last;
  }

  /** The `seq` up to which nothing new is left to be seen by whoever sees this row and none below it. */
  seenUpTo(newestSeen: string): number {
    const newest = this.rows.findLastIndex(({ key }) => key === newestSeen);
    const isSeen = ({ message }: TimelineRow, index: number) => index <= newest && !isOptimistic(message);
    return (this.hasSeenMarker && this.rows.findLast(isSeen)?.message.seq) || 0;
  }
}
