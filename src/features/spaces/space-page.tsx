import type { ReactNode } from 'react';
import type { ProjectDetail } from '@/contracts/spaces';
import { type LoadStateProps, PageState, useShown } from '@/core/query/load-state';
import { useProject, useProjectRealtime } from '@/features/space-kit/spaces.data';
import { t } from '@/i18n/locale';

type SpaceStateProps = { query: LoadStateProps['query'] };

/** Stands in for what a page shows of a space, and tells when the person has no part in it. */
export const SpaceState = ({ query }: SpaceStateProps) => (
  <PageState query={query} missing={t('协同空间不存在或你不是成员')} />
);

type SpacePageProps = { id: string; children: (space: ProjectDetail) => ReactNode };

/** A page about one space, once the space is known. */
export function SpacePage({ id, children }: SpacePageProps) {
  useProjectRealtime(id);
  const project = useProject(id);
  const shown = useShown(project);
  return shown ? children(shown) : <SpaceState query={project} />;
}
