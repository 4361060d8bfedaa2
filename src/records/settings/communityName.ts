import type { GroupEntry } from './settings';

/** What a community is called, also while its name is edited: without one its id stands in. */
export const communityName = ({
  group_id,
  display_name,
}: Pick<GroupEntry, 'group_id' | 'display_name'>): string =>
  display_name.trim() ? display_name : group_id;
