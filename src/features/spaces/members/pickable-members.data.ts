import { useInactiveEmployees } from '@/features/people/person-status.data';
import { useProjectMembers } from '@/features/space-kit/spaces.data';

/** The members of a space who can take something on, as the pickers of people take them. */
export function usePickableMembers(projectId: string) {
  const query = useProjectMembers(projectId);
  const inactive = useInactiveEmployees();
  const people = query.data
    ?.filter(({ employeeId }) => !inactive.has(employeeId))
    .map(({ employeeId, name, departmentName, positionName }) => ({
      id: employeeId,
      name,
      departmentName: departmentName ?? undefined,
      positionName: positionName ?? undefined,
      status: 'active',
    }));
  return { query, people };
}
