import { useState } from 'react';
import { RefreshControl } from 'react-native';
import { color } from './tokens';

/** What a list takes as its `refreshControl`. `refresh` never rejects, as the cache's `refetch` doesn't. */
export function usePullToRefresh(refresh: () => Promise<unknown>) {
  const [refreshing, setRefreshing] = useState(false);
  const pull = async () => {
    setRefreshing(true);
    await refresh();
    setRefreshing(false);
  };
  return (
    <RefreshControl
      refreshing={refreshing}
      onRefresh={() => void pull()}
      colors={[color.brand]}
      tintColor={color.brand}
    />
  );
}
