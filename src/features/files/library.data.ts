import { useQuery } from '@tanstack/react-query';
import { LibraryFileDto } from '@/contracts/files';
import { listOf } from '@/contracts/list-of';
import { api } from '@/core/http/client';
import { fileKeys } from './file-rules';

const Files = listOf(LibraryFileDto);

async function fetchCloudFiles(source: string, keyword: string): Promise<LibraryFileDto[]> {
  const query = new URLSearchParams();
  if (source) query.set('source', source);
  if (keyword.trim()) query.set('keyword', keyword.trim());
  const search = query.toString();
  return api.get(search ? `/files?${search}` : '/files', () => Files);
}

/** The user's file library; an empty source lists them all. */
export const useCloudFiles = (source: string, keyword: string, enabled: boolean) =>
  useQuery({
    queryKey: fileKeys.library(source, keyword),
    queryFn: () => fetchCloudFiles(source, keyword),
    enabled,
    staleTime: 15_000,
    meta: { persist: false },
  });
