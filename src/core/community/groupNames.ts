import type { GroupEntry } from '@/records/settings/settings';
import { findCommunity } from './findCommunity';

/** The names under which the user knows these communities; an unknown id stays as it is. */
export const groupNames = (
  ids: readonly string[],
  groups: readonly Pick<GroupEntry, 'group_id' | 'display_name'>[] | undefined,
): string[] => ids.map((id) => findCommunity(groups, id)?.display_name ?? id);
