import { router, useNavigation, useRoute } from 'expo-router';
import { CommonActions } from 'expo-router/react-navigation';

/**
 * Closes the calling screen once its work is done, wherever it lies by then: the person may have gone on to another one,
 * which stays. What ends a thing, such as leaving a group, names it, and all its screens go. What this gives is what
 * `useOnePress` waits for.
 */
export function useCloseScreen(endedId?: string): () => 'left' {
  const navigation = useNavigation();
  const { key } = useRoute();
  return () => {
    const state = navigation.getState();
    if (!state) return 'left';
    // The tabs may have the parameters of what was opened directly.
    const isOver = ({ name, params, ...route }: (typeof state.routes)[number]) =>
      route.key === key || (endedId !== undefined && name.includes('[id]') && Object(params).id === endedId);
    const routes = state.routes.filter((route) => !isOver(route));
    if (!routes.length) router.replace('/');
    else if (routes.length < state.routes.length)
      navigation.dispatch(CommonActions.reset({ ...state, routes, index: routes.length - 1 }));
    return 'left';
  };
}
