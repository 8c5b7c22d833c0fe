import { useQuery } from '@tanstack/react-query';
import type { z } from 'zod';
import { type Citation, KnowledgeNodeDto } from '@/contracts/citations';
import { api, pathId } from '@/core/http/client';

/** What is shown of a node; all else that is said of it must not keep a reader from it. */
const Passage = KnowledgeNodeDto.pick({
  documentTitle: true,
  breadcrumb: true,
  citation: true,
  unitHeading: true,
  unitText: true,
  pageSize: true,
  pageImageUrl: true,
  figureImageUrl: true,
});
export type Passage = z.infer<typeof Passage>;

async function fetchPassage({ itemId, key, versionId }: Citation): Promise<Passage> {
  const query = new URLSearchParams({ key, versionId });
  return api.get(`/knowledge/items/${pathId(itemId)}/node?${query}`, () => Passage);
}

/** The passage that a citation refers to, asked for while it is open. */
export const useKnowledgeNode = (citation: Citation | null, open: boolean) =>
  useQuery({
    queryKey: ['knowledge', 'node', citation?.itemId, citation?.key, citation?.versionId],
    queryFn: () => fetchPassage(citation!),
    enabled: open && citation !== null,
    retry: false,
    meta: { persist: false },
  });
