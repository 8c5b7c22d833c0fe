import { type QueryClient, useQuery } from '@tanstack/react-query';
import { InactiveEmployees } from '@/contracts/people';
import { api } from '@/core/http/client';
import { isUnknown } from '@/core/http/failures';
import { oncePer } from '@/core/once-per';
import { fetchAnew } from '@/core/query/fetch-anew';
import { queryClient } from '@/core/query/query-client';
import { t } from '@/i18n/locale';
import { inOneLine } from '@/ui';

/** Why a colleague can no longer answer. */
export type PersonStatus = InactiveEmployees['items'][number]['status'];

export const PERSON_STATUS_KEY = ['people', 'inactive'] as const;

async function fetchInactive(): Promise<InactiveEmployees> {
  try {
    return await api.get('/employees/inactive', () => InactiveEmployees.catch({ items: [] }));
  } catch (error) {
    // A site without this list takes everybody for active. One that had it speaks through a gateway that has lost it.
    if (isUnknown(error)) return queryClient.getQueryData<InactiveEmployees>(PERSON_STATUS_KEY) ?? { items: [] };
    throw error;
  }
}

const NOBODY: ReadonlyMap<string, PersonStatus> = new Map();

const mapOf = oncePer(
  ({ items }: InactiveEmployees): ReadonlyMap<string, PersonStatus> =>
    new Map(items.map(({ id, status }) => [id, status])),
);

const inactiveById = (answer: InactiveEmployees | undefined): ReadonlyMap<string, PersonStatus> =>
  answer ? mapOf(answer) : NOBODY;

export function useInactiveEmployees(enabled = true): ReadonlyMap<string, PersonStatus> {
  const { data } = useQuery({ queryKey: PERSON_STATUS_KEY, queryFn: fetchInactive, staleTime: 300_000, enabled });
  return inactiveById(data);
}

/** Null while a colleague is active, as far as is known. */
export const usePersonStatus = (employeeId: string | null | undefined): PersonStatus | null =>
  useInactiveEmployees(Boolean(employeeId)).get(employeeId ?? '') ?? null;

export const refreshPersonStatus = (client: QueryClient) => fetchAnew(client, { queryKey: PERSON_STATUS_KEY });

export const personStatusLabel = (status: PersonStatus): string => (status === 'departed' ? t('已离职') : t('已停用'));

/** A colleague's name where they are chosen already, with what became of them since. */
export function useChosenName<Name extends string | null | undefined>(
  employeeId: string | null | undefined,
  name: Name,
) {
  const status = usePersonStatus(employeeId);
  return name && status ? inOneLine(name, personStatusLabel(status)) : name;
}
