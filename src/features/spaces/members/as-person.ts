import type { DirectoryMember } from '@/contracts/people';
import type { ProjectMemberDto } from '@/contracts/spaces';

/** A member of a space as the pickers of people take them. */
export const asPerson = ({ employeeId, name, departmentName, positionName }: ProjectMemberDto): DirectoryMember => ({
  id: employeeId,
  name,
  departmentName: departmentName ?? undefined,
  positionName: positionName ?? undefined,
  status: 'active',
});
