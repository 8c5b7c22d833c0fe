import type { QueryKey } from '@tanstack/react-query';
import type { DetailType } from '@/core/links/screens';
import { useKeptFresh } from '@/core/query/kept-fresh';
import { newsOf } from '../object-news';

/** Keeps an object's record current while its panel shows. */
export const useObjectRefresh = (type: DetailType, id: string, queryKey: QueryKey): void =>
  useKeptFresh(queryKey, newsOf([type], id));
