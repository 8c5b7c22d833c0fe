import { Stack } from 'expo-router';
import type { ReactNode } from 'react';
import type { ProjectDetail } from '@/contracts/spaces';
import { isMissing } from '@/core/http/failures';
import { LoadState, type LoadStateProps } from '@/core/query/load-state';
import { useProject, useProjectRealtime } from '@/features/space-kit/spaces.data';
import { t } from '@/i18n/locale';
import { Empty } from '@/ui';

type SpaceStateProps = { query: LoadStateProps['query'] };

/** Stands in for what a page shows of a space, and tells when the person has no part in it. */
export const SpaceState = ({ query }: SpaceStateProps) => (
  <>
    {/* What could be done a moment ago. */}
    <Stack.Screen options={{ headerRight: undefined }} />
    {isMissing(query.error) ? <Empty title={t('协同空间不存在或你不是成员')} /> : <LoadState query={query} />}
  </>
);

/** The device may still hold what belongs to a space that the person has left. */
export const isShown = ({ data, error }: { data: unknown; error: unknown }): boolean =>
  data !== undefined && !isMissing(error);

type SpacePageProps = { id: string; children: (space: ProjectDetail) => ReactNode };

/** A page about one space, once the space is known. */
export function SpacePage({ id, children }: SpacePageProps) {
  useProjectRealtime(id);
  const project = useProject(id);
  return project.data && isShown(project) ? children(project.data) : <SpaceState query={project} />;
}
