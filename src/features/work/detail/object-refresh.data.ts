import { type QueryKey, useQueryClient } from '@tanstack/react-query';
import { useServerEvents, useSocketReconnect } from '@/core/socket/socket-hooks';
import type { DetailType } from '../detail-types';

/** Keeps an object's record current while its panel shows. */
export function useObjectRefresh(type: DetailType, id: string, queryKey: QueryKey): void {
  const client = useQueryClient();
  const refresh = () => void client.invalidateQueries({ queryKey });
  useServerEvents((event) => {
    if (event.type === 'work.object.updated' && event.objectType === type && event.objectId === id) refresh();
  });
  useSocketReconnect(refresh);
}
