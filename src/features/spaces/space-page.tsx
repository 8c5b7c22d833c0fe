import type { ReactNode } from 'react';
import type { ProjectDetail } from '@/contracts/spaces';
import { type LoadStateProps, PageState, shownOf } from '@/core/query/load-state';
import { useProject, useProjectRealtime } from '@/features/space-kit/spaces.data';
import { t } from '@/i18n/locale';
import { useWindowOnScreen } from '@/ui';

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
  // Somebody may be writing in a dialog as they are removed, and closes it when they have their words.
  const isInUse = useWindowOnScreen();
  const shown = isInUse ? project.data : shownOf(project);
  return shown ? children(shown) : <SpaceState query={project} />;
}
