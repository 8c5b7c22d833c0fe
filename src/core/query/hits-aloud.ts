import { NavigationContext } from 'expo-router/react-navigation';
import { useContext, useEffect, useRef } from 'react';
import { t } from '@/i18n/locale';
import { announce } from '@/ui';

/** Until then the letters themselves are still being said. */
const REST_MS = 1000;

/**
 * Has a screen reader say how much a search has found, once typing rests; others see it. `count` is null as long as that
 * isn't known.
 */
export function useHitsAloud(search: string, count: number | null): void {
  const navigation = useContext(NavigationContext);
  const told = useRef('');
  const wanted = search.trim();
  useEffect(() => {
    // What comes or goes later is only told if it makes all the difference.
    const outcome = wanted && `${wanted}\n${Boolean(count)}`;
    if (!outcome) told.current = '';
    if (count === null || outcome === told.current) return;
    const timer = setTimeout(() => {
      // Somebody has followed a hit.
      if (navigation && !navigation.isFocused()) return;
      told.current = outcome;
      announce(count ? t('{n} 个结果', { n: count }) : t('无匹配结果'));
    }, REST_MS);
    return () => clearTimeout(timer);
  }, [wanted, count, navigation]);
}
