import { isSameCommunity } from '@/core/community/communityIds';
import type { GroupEntry } from '@/records/settings/settings';
import type { TeamCommunity, TeamWorkspace } from '@/records/team';
import { type GarageScope, PERSONAL_SCOPE, toTeamGarageId } from './garageScope';

/** A community that a team shares. */
export type TeamGarageCommunity = TeamCommunity & { workspace: TeamWorkspace };

/** One choice of the garage: a community of one's own, or one of a team that the user is an editor of. */
export type GarageScopeGroup = {
  /** From `toPersonalId`, or the `scopeKey` of a team's garage. */
  id: string;
  name: string;
  personal: boolean;
  team?: TeamGarageCommunity;
};

/** All personal communities together: a choice, but never an entry of the list. */
export const ALL_PERSONAL_GARAGE = 'personal:all';

const PERSONAL_PREFIX = 'personal:';
export const toPersonalId = (groupId: string) => PERSONAL_PREFIX + groupId;
/** The community that the id of a personal choice stands for. */
export const getPersonalGroupId = (id: string) => id.slice(PERSONAL_PREFIX.length);

/** Who owns a team works in his own garage, so its communities are no choices of their own for him. */
export function garageScopeGroups(
  personal: Pick<GroupEntry, 'group_id' | 'display_name'>[],
  communities: readonly TeamGarageCommunity[] = [],
): GarageScopeGroup[] {
  const groups = new Map<string, GarageScopeGroup>();
  for (const { group_id, display_name } of personal) {
    const id = toPersonalId(group_id);
    groups.set(id, { id, name: display_name || group_id, personal: true });
  }
  for (const team of communities) {
    const id = toTeamGarageId(team.workspace.id, team.id);
    if (team.workspace.role !== 'editor' || groups.has(id)) continue;
    groups.set(id, { id, name: team.name, personal: false, team });
  }
  return [...groups.values()];
}

export function garageGroupScope(group: GarageScopeGroup | null | undefined): GarageScope {
  if (!group?.team) return PERSONAL_SCOPE;
  const { id, vk_group_id, name, workspace } = group.team;
  return {
    kind: 'shared',
    workspaceId: workspace.id,
    communityId: id,
    vkGroupId: String(vk_group_id),
    name,
    teamName: workspace.name,
    adsAllowed: workspace.editors_ads,
  };
}

/** Whether the user has the team's community as his own or in another team too: its name alone doesn't tell which is meant. */
export const garageGroupDuplicate = (
  { id: shownId, team }: GarageScopeGroup,
  groups: readonly GarageScopeGroup[],
): boolean =>
  team !== undefined &&
  groups.some(
    ({ id, team: other }) =>
      id !== shownId &&
      isSameCommunity(
        other ? String(other.vk_group_id) : getPersonalGroupId(id),
        String(team.vk_group_id),
      ),
  );
