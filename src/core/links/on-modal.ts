import { useSegments } from 'expo-router';
import { isModalRoute } from './modal-routes';

/** Whether a page that came up from below is on top, above which nothing else should float. */
export const useOnModal = (): boolean => isModalRoute(useSegments().join('/'));
