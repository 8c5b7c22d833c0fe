import { useQuery } from '@tanstack/react-query';
import type { ImageSource } from 'expo-image';
import { DigitalEmployeeAvatars, defaultAvatar, EmployeeAvatars } from '@/contracts/people';
import { api } from '@/core/http/client';
import { oncePer } from '@/core/once-per';
import { usePictureSource } from '@/core/pictures/picture-source';
import { urlPart } from '@/core/url-part';

export const PERSON_AVATARS_KEY = ['people', 'avatars'] as const;
const WORKER_AVATARS_KEY = ['workers', 'avatars'] as const;

const MINUTE_MS = 60_000;

const fileIds = oncePer(({ items }: EmployeeAvatars) => new Map(items.map(({ id, fileId }) => [id, fileId])));

/** The file of a colleague's picture; null for those without one. */
export function usePersonAvatarFileId(employeeId: string | null | undefined): string | null {
  const { data } = useQuery({
    queryKey: PERSON_AVATARS_KEY,
    queryFn: () => api.get('/employees/avatars', () => EmployeeAvatars.catch({ items: [] })),
    staleTime: 5 * MINUTE_MS,
  });
  return (employeeId && data && fileIds(data).get(employeeId)) || null;
}

type WorkerMark = { icon: string; color: string };

const marks = oncePer(
  ({ items }: DigitalEmployeeAvatars) =>
    new Map<string, WorkerMark>(items.map(({ id, icon, color }) => [id, { icon, color }])),
);

/** A digital employee's mark; until the site names one it follows from the name. */
export function useWorkerMark(workerId: string | null | undefined, name: string): WorkerMark {
  const { data } = useQuery({
    queryKey: WORKER_AVATARS_KEY,
    queryFn: () => api.get('/digital-employees/avatars', () => DigitalEmployeeAvatars.catch({ items: [] })),
    staleTime: 10 * MINUTE_MS,
  });
  return (workerId && data && marks(data).get(workerId)) || defaultAvatar(name);
}

/** The path of a picture, with its file in it: a new picture has a new address. Drawn, so that no id may make it fail. */
export const personPicturePath = (employeeId?: string | null, fileId?: string | null): string | null =>
  employeeId && fileId ? `/api/v1/employees/${urlPart(employeeId)}/avatar?v=${urlPart(fileId)}` : null;

export const assistantPicturePath = (assistantId: string, fileId?: string | null): string =>
  `/api/v1/assistants/${urlPart(assistantId)}/avatar${fileId ? `?v=${urlPart(fileId)}` : ''}`;

/** The source of a colleague's photo, which is looked up; null when there is none. */
export function usePersonPictureSource(employeeId: string): ImageSource | null {
  const fileId = usePersonAvatarFileId(employeeId);
  return usePictureSource(personPicturePath(employeeId, fileId), `employee-avatar:${fileId}`);
}
