import type { GroupEntry } from '@/records/settings/settings';

/** One choice of the garage: a community of one's own. */
export type GarageScopeGroup = {
  /** "personal:" and the community's id. */
  id: string;
  name: string;
  personal: boolean;
};

/** All personal communities together: a choice, but never an entry of the list. */
export const ALL_PERSONAL_GARAGE = 'personal:all';

export function garageScopeGroups(
  personal: Pick<GroupEntry, 'group_id' | 'display_name'>[],
): GarageScopeGroup[] {
  return personal.map(({ group_id, display_name }) => ({
    id: `personal:${group_id}`,
    name: display_name,
    personal: true,
  }));
}
