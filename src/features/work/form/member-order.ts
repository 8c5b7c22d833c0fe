import type { DirectoryMember } from '@/contracts/people';

/** The members whose name or department holds the text, the pinned ones first and in their order. */
export function orderMembers(
  members: readonly DirectoryMember[],
  search: string,
  pinnedIds: readonly string[] = [],
): DirectoryMember[] {
  const wanted = search.trim().toLowerCase();
  const found = members.filter(({ name, departmentName = '' }) =>
    [name, departmentName].some((text) => text.toLowerCase().includes(wanted)),
  );
  const places = new Map(pinnedIds.map((id, place) => [id, place]));
  const placeOf = ({ id }: DirectoryMember) => places.get(id) ?? pinnedIds.length;
  return found.sort((a, b) => placeOf(a) - placeOf(b));
}
