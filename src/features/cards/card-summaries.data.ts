import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import type { BusinessCardDto, DraftDto } from '@/contracts/cards';
import type { ChatMessageDto } from '@/contracts/messages';
import { inOneLine } from '@/ui';
import { cardContentOf, cardKindLabel, hasLiveCard } from './card-message';
import { cardFields } from './card-texts';
import { draftQuery, liveCardQuery } from './cards.data';

/** What a search knows of a card. */
export type CardSummary = { label: string; body: string };

/** Of so many cards, the newest ones. */
export const CARD_SUMMARY_CAP = 150;

const FRESH_MS = 300_000;
/** Each summary that is handed on sets off another search. */
const TOGETHER_MS = 100;
/** The messages themselves must not wait behind their cards. */
const AT_ONCE = 4;

export function toSummary({ title, fields, objectType }: DraftDto | BusinessCardDto): CardSummary {
  const details = cardFields(fields.slice(0, 3)).map(({ label, value }) => `${label} ${value}`);
  return { label: cardKindLabel({ objectType, fields }), body: inOneLine(title, ...details) };
}

/** Fetches the cards that stand in messages, a few at a time, and hands on what they say. */
class SummaryReader {
  private readonly known = new Set<string>();
  private queue: ChatMessageDto[] = [];
  private fetching = 0;
  private found = new Map<string, CardSummary>();
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly client: QueryClient,
    private readonly onFound: (found: Map<string, CardSummary>) => void,
  ) {}

  read(messages: readonly ChatMessageDto[]) {
    const cards = messages.filter(({ kind }) => kind === 'card').slice(-CARD_SUMMARY_CAP);
    const added = cards.filter(({ id }) => !this.known.has(id));
    for (const { id } of added) this.known.add(id);
    this.queue.push(...added.reverse());
    while (this.fetching < AT_ONCE && this.queue.length) void this.fetchNext();
  }

  close() {
    this.queue = [];
    clearTimeout(this.timer);
  }

  private async fetchNext() {
    this.fetching += 1;
    for (let message = this.queue.shift(); message; message = this.queue.shift()) {
      // A card that can't be had is found by what its message says.
      const card = await this.fetchCard(message).catch(() => null);
      if (card) this.found.set(message.id, toSummary(card));
      if (card) this.timer ??= setTimeout(() => this.handOn(), TOGETHER_MS);
    }
    this.fetching -= 1;
  }

  private async fetchCard(message: ChatMessageDto): Promise<DraftDto | BusinessCardDto | null> {
    const { draftId, objectType: type, objectId: id } = cardContentOf(message);
    // What only a search has looked at isn't worth keeping on the device.
    const passing = (queryKey: readonly unknown[]) => ({
      staleTime: FRESH_MS,
      ...(!this.client.getQueryState(queryKey) && { meta: { persist: false } }),
    });
    if (draftId) {
      const query = draftQuery(draftId);
      return this.client.fetchQuery({ ...query, ...passing(query.queryKey) });
    }
    if (!hasLiveCard({ type, id })) return null;
    const query = liveCardQuery({ type, id });
    return this.client.fetchQuery({ ...query, ...passing(query.queryKey) });
  }

  private handOn() {
    this.timer = undefined;
    this.onFound(this.found);
    this.found = new Map();
  }
}

/** What the cards among the messages say, by the ids of their messages, as far as it is known by now. */
export function useCardSummaries(messages: readonly ChatMessageDto[]): ReadonlyMap<string, CardSummary> {
  const client = useQueryClient();
  const [summaries, setSummaries] = useState<ReadonlyMap<string, CardSummary>>(new Map());
  const [reader] = useState(
    () => new SummaryReader(client, (found) => setSummaries((last) => new Map([...last, ...found]))),
  );
  useEffect(() => reader.read(messages), [reader, messages]);
  useEffect(() => () => reader.close(), [reader]);
  return summaries;
}
