import { useQuery } from '@tanstack/react-query';
import { z } from 'zod';
import { detail } from '@/contracts/detail';
import { api, pathId } from '@/core/http/client';
import { runKeys } from '../run-cache.data';

const KnowledgeItem = z.object({ title: detail(z.string()), content: detail(z.string()) });

/** A document of the company's knowledge base as text. */
export const useKnowledgeItem = (itemId: string, open: boolean) =>
  useQuery({
    queryKey: runKeys.knowledge(itemId),
    queryFn: () => api.get(`/knowledge/items/${pathId(itemId)}`, () => KnowledgeItem),
    enabled: open,
    staleTime: 60_000,
    // The company decides who may read it, and may decide otherwise tomorrow.
    meta: { persist: false },
  });
