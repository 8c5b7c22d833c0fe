import type { Site } from '../site';

export function conversationRoutes({ on }: Site) {
  on('GET /conversations', {}, () => []);
  on('GET /intents/pending', {}, () => []);
}
