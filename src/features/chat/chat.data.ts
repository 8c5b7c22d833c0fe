import { useQuery } from '@tanstack/react-query';
import type { LibraryFileDto } from '@/contracts/files';
import type { TaskDto } from '@/contracts/tasks';
import { api } from '@/core/http/client';
import { chatKeys } from './chat-keys';

const FRESH_MS = 15_000;

/** The tasks to which a work conversation can be linked. */
export const useLinkableTasks = (enabled: boolean) =>
  useQuery({ queryKey: chatKeys.tasks, queryFn: () => api.get<TaskDto[]>('/tasks'), enabled, staleTime: FRESH_MS });

function fetchCloudFiles(source: string, keyword: string): Promise<LibraryFileDto[]> {
  const query = new URLSearchParams();
  if (source) query.set('source', source);
  if (keyword.trim()) query.set('keyword', keyword.trim());
  const search = query.toString();
  return api.get(search ? `/files?${search}` : '/files');
}

/** The user's file library; an empty source lists them all. */
export const useCloudFiles = (source: string, keyword: string, enabled: boolean) =>
  useQuery({
    queryKey: chatKeys.cloudFiles(source, keyword),
    queryFn: () => fetchCloudFiles(source, keyword),
    enabled,
    staleTime: FRESH_MS,
    meta: { persist: false },
  });
