import { type QueryClient, QueryObserver } from '@tanstack/react-query';
import { chatKeys } from '../chat-keys';
import { EMPTY_TIMELINE, type MessageTimeline } from './message-timeline';

/** One conversation's timeline in the query cache, shared by all screens that show it. */
export class TimelineStore {
  private readonly queryKey: readonly unknown[];
  private readonly observer: QueryObserver<MessageTimeline>;

  constructor(
    private readonly client: QueryClient,
    conversationId: string,
  ) {
    this.queryKey = chatKeys.messages(conversationId);
    // Messages are shared where they are merged; the cache would compare them place by place.
    const options = { queryKey: this.queryKey, enabled: false, structuralSharing: false };
    this.observer = new QueryObserver<MessageTimeline>(client, options);
  }

  get now(): MessageTimeline {
    return this.client.getQueryData<MessageTimeline>(this.queryKey) ?? EMPTY_TIMELINE;
  }

  get isOpen(): boolean {
    return this.observer.hasListeners();
  }

  /** How many screens show the timeline. */
  get watchers(): number {
    return this.client.getQueryCache().find({ queryKey: this.queryKey })?.getObserversCount() ?? 0;
  }

  /** Writes only while somebody listens: after that an answer may belong to an account that has signed out. */
  change(step: (now: MessageTimeline) => MessageTimeline) {
    const next = step(this.now);
    if (next !== this.now && this.isOpen) this.client.setQueryData(this.queryKey, next);
  }

  /** Keeps the timeline in the cache and tells of its changes, those of one turn together. */
  subscribe(listener: () => void): () => void {
    let isTold = true;
    return this.observer.subscribe(() => {
      if (!isTold) return;
      isTold = false;
      queueMicrotask(() => {
        isTold = true;
        listener();
      });
    });
  }
}
