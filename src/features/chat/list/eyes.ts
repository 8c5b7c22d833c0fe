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

  /** Follows the rows, and which of them are in view, perhaps because a person has scrolled there. */
  look(rows: readonly TimelineRow[], keys = this.keys, isByHand = false) {
    const first = rows.findIndex(({ key }) => keys.has(key));
    if (first < 0 || (rows === this.rows && keys === this.keys)) return;
    const at = rows.findIndex(({ unreadMarker }) => unreadMarker);
    const marker = rows[at]?.key ?? null;
    const place = marker === null || keys.has(marker) ? 'visible' : at < first ? 'above' : 'below';
    const isSame = marker === this.marker;
    // A quick hand moves a list by more than what is in view.
    const hasPassed = isSame && isByHand && this.place === 'below' && place === 'above';
    this.hasSeenMarker = (isSame && this.hasSeenMarker) || place === 'visible' || hasPassed;
    Object.assign(this, { rows, keys, marker, place });
  }

  /** Where the first unread message is, as long as nobody has seen it. */
  get unseen(): 'above' | 'below' | null {
    return this.hasSeenMarker || this.place === 'visible' ? null : this.place;
  }

  /** The `seq` up to which nothing new is left to be seen. */
  seenUpTo(isAtEnd: boolean): number {
    const isSeen = ({ key, message }: TimelineRow) => !isOptimistic(message) && (isAtEnd || this.keys.has(key));
    return (this.hasSeenMarker && this.rows.findLast(isSeen)?.message.seq) || 0;
  }
}
