import { type Href, Redirect } from 'expo-router';
import { type Gate, useGateFacts } from './gate-facts';

const HOME: Record<Gate, Href> = {
  privacy: '/privacy',
  server: '/server',
  suspended: '/suspended',
  login: '/login',
  app: '/chats',
};

/** "/" leads to wherever the person belongs. */
export function IndexRedirect() {
  return <Redirect href={HOME[useGateFacts().gate]} />;
}
