import { useNavigation, useRoute } from 'expo-router';
import { CommonActions } from 'expo-router/react-navigation';
import { useEffect } from 'react';

/**
 * Lets what the calling screen shows lie in the stack once, however often people come to it, by notifications above all. An
 * older screen of it goes once the new one is there: moved to the top in its place, it may stay blank on Android.
 */
export function useLoneScreen(): void {
  const navigation = useNavigation();
  const { key, name, params } = useRoute();
  const { id } = Object(params);
  useEffect(() => {
    const state = navigation.getState();
    if (!state) return;
    const own = state.routes.findIndex((one) => one.key === key);
    const isOlder = (one: { name: string; params?: object }, at: number) =>
      at < own && one.name === name && Object(one.params).id === id;
    const routes = state.routes.filter((one, at) => !isOlder(one, at));
    if (routes.length < state.routes.length)
      navigation.dispatch(CommonActions.reset({ ...state, routes, index: routes.length - 1 }));
  }, [navigation, key, name, id]);
}
