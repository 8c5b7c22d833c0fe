import { useQuery } from '@tanstack/react-query';
import { FilePreviewDto } from '@/contracts/files';
import { api } from '@/core/http/client';
import { fileBase, fileKeys } from '../file-rules';

/** What the site shows of a file. It holds links that last a minute, so that it is asked for at every visit. */
export const useFilePreview = (id: string, approvalId?: string) =>
  useQuery({
    queryKey: fileKeys.preview(id, approvalId),
    queryFn: () => api.get(`${fileBase(id, approvalId)}/preview`, () => FilePreviewDto),
    enabled: id !== '',
    staleTime: 'static',
    gcTime: 0,
    refetchOnReconnect: false,
    meta: { persist: false },
  });
