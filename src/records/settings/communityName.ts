import type { GroupEntry } from './settings';

/** The community's name, or its id while the name is empty. */
export const communityName = ({
  group_id,
  display_name,
}: Pick<GroupEntry, 'group_id' | 'display_name'>): string =>
  display_name.trim() ? display_name : group_id;
