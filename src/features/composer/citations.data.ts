import { useQuery } from '@tanstack/react-query';
import type { Citation, KnowledgeNodeDto } from '@/contracts/citations';
import { api, pathId } from '@/core/http/client';
import { chatKeys } from '@/features/chat/chat-keys';

function fetchNode({ itemId, key, versionId }: Citation): Promise<KnowledgeNodeDto> {
  return api.get(`/knowledge/items/${pathId(itemId)}/node?${new URLSearchParams({ key, versionId })}`);
}

/** The passage that a citation refers to, asked for while it is open. */
export const useKnowledgeNode = (citation: Citation | null, open: boolean) =>
  useQuery({
    queryKey: chatKeys.knowledgeNode(citation?.itemId ?? '', citation?.key ?? '', citation?.versionId ?? ''),
    queryFn: () => fetchNode(citation!),
    enabled: open && citation !== null,
    retry: false,
    meta: { persist: false },
  });
