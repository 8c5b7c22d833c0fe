import type { PendingItemDto } from '@/contracts/cards';
import type { Person } from '../enterprise';
import type { Site } from '../site';

type Source = (me: Person) => PendingItemDto[];

/** What waits for a person's decision. Each family tells of its own, as it stands when somebody asks. */
export class Pending {
  private readonly sources: Source[] = [];

  constructor({ on }: Site) {
    on('GET /intents/pending', {}, ({ me }) => this.of(me));
  }

  /** What has waited longest comes first. */
  of(me: Person): PendingItemDto[] {
    const all = this.sources.flatMap((source) => source(me));
    return all.sort((a, b) => a.createdAt.localeCompare(b.createdAt));
  }

  from(source: Source) {
    this.sources.push(source);
  }
}
