/** The pinned ones first and in their order, then the others as they came. */
export function pinnedFirst<Member extends { id: string }>(
  members: readonly Member[],
  pinnedIds: readonly string[] = [],
): Member[] {
  const places = new Map(pinnedIds.map((id, place) => [id, place]));
  const placeOf = ({ id }: Member) => places.get(id) ?? pinnedIds.length;
  return [...members].sort((a, b) => placeOf(a) - placeOf(b));
}
