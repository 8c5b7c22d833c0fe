import { useQuery } from '@tanstack/react-query';
import { LibraryFileDto } from '@/contracts/files';
import { listOf } from '@/contracts/list-of';
import { TaskDto } from '@/contracts/tasks';
import { api } from '@/core/http/client';
import { chatKeys } from './chat-keys';

const FRESH_MS = 15_000;

const Tasks = listOf(TaskDto.pick({ id: true, title: true }));
const Files = listOf(LibraryFileDto);

/** The tasks to which a work conversation can be linked. */
export const useLinkableTasks = (enabled: boolean) =>
  useQuery({
    queryKey: chatKeys.tasks,
    queryFn: async () => Tasks.parse(await api.get('/tasks')),
    enabled,
    staleTime: FRESH_MS,
  });

async function fetchCloudFiles(source: string, keyword: string): Promise<LibraryFileDto[]> {
  const query = new URLSearchParams();
  if (source) query.set('source', source);
  if (keyword.trim()) query.set('keyword', keyword.trim());
  const search = query.toString();
  return Files.parse(await api.get(search ? `/files?${search}` : '/files'));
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
