import { normalizeGroupId } from './normalizeGroupId';

/** The one of these communities that the id names, however either is written. */
export function findCommunity<T extends { group_id: string }>(
  groups: readonly T[] | null | undefined,
  groupId: string,
): T | undefined {
  const id = normalizeGroupId(groupId);
  return groups?.find(({ group_id }) => normalizeGroupId(group_id) === id);
}
