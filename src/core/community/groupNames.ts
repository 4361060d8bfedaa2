import { normalizeGroupId } from '@/core/community/normalizeGroupId';
import type { GroupEntry } from '@/records/settings/settings';

/** The names under which the user knows these communities; an unknown id stays as it is. */
export function groupNames(
  ids: readonly string[],
  groups: readonly Pick<GroupEntry, 'group_id' | 'display_name'>[] | null | undefined,
): string[] {
  const names = new Map(
    groups
      ?.filter(({ display_name }) => display_name)
      .map(({ group_id, display_name }) => [normalizeGroupId(group_id), display_name]),
  );
  return ids.map((id) => names.get(normalizeGroupId(id)) ?? id);
}
