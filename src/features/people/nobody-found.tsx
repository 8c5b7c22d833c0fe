import type { ReactElement } from 'react';
import { LoadState } from '@/core/query/load-state';
import { useDirectoryMembers } from './members.data';

/** Says that nobody fits, unless the directory can't be read again: somebody may have joined since. */
export function NobodyFound({ children }: { children: ReactElement }) {
  const directory = useDirectoryMembers();
  return directory.error ? <LoadState query={directory} /> : children;
}
