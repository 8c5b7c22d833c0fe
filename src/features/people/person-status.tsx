import { Pill } from '@/ui';
import { type PersonStatus, personStatusLabel, usePersonStatus } from './person-status.data';

export function PersonStatusPill({ status }: { status: PersonStatus }) {
  return <Pill tone="cancelled" label={personStatusLabel(status)} />;
}

/** Marks a colleague who can no longer answer; nothing for everybody else. */
export function PersonStatusTag({ employeeId }: { employeeId: string | null | undefined }) {
  const status = usePersonStatus(employeeId);
  return status && <PersonStatusPill status={status} />;
}
