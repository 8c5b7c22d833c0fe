import type { Site } from '../site';

export function conversationRoutes({ on, talks }: Site) {
  on('GET /conversations', {}, ({ me }) =>
    talks
      .of(me.id)
      .filter(({ type }) => type !== 'assistant')
      .map((talk) => talks.entryFor(talk, me.id)),
  );
  on('GET /conversations/assistant', {}, ({ me }) => {
    const talk = talks.of(me.id).find(({ type }) => type === 'assistant');
    return talk ? talks.entryFor(talk, me.id) : null;
  });
  on('GET /intents/pending', {}, () => []);
}
