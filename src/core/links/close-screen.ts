import { type Href, router, useNavigation, useRoute } from 'expo-router';
import { CommonActions } from 'expo-router/react-navigation';

/** What ends with the work, such as a group that one leaves, and where others like it are found. */
type Ended = { id: string; list: Href };

/**
 * Closes the calling screen once its work is done, wherever it lies by then: the person may have gone on to another one,
 * which stays. With what has ended, all its screens go. What this gives is what `useOnePress` waits for.
 */
export function useCloseScreen(ended?: Ended): () => 'left' {
  const navigation = useNavigation();
  const { key } = useRoute();
  return () => {
    const state = navigation.getState();
    // The tabs may have the parameters of what was opened directly.
    const isOver = (route: { key: string; name: string; params?: object }) =>
      route.key === key || (ended && route.name.includes('[id]') && Object(route.params).id === ended.id);
    const routes = state?.routes.filter((route) => !isOver(route)) ?? [];
    if (ended && navigation.isFocused()) router.dismissTo(ended.list);
    else if (!routes.length) router.replace('/');
    else if (routes.length < state!.routes.length)
      navigation.dispatch(CommonActions.reset({ ...state!, routes, index: routes.length - 1 }));
    return 'left';
  };
}
