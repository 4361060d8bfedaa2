/*
 * Sends an owner's changes to a team and works out from freshly requested team data whether a
 * change is in place when its request leaves that open. Four changes without a needed result, and
 * the closing of communities, go through `changes`, each under a key built from an action word and
 * an id. The others go to `verifyWrite` with a fallback that looks for the wanted state. Both
 * kinds of check share one convention: `undefined` means the change was not found, and another
 * value means that it is in place.
 */
import { z } from 'zod';
import { createOnceRunner } from '@/core/api/createOnceRunner';
import { recheckAfterDelay, verifyWrite } from '@/core/api/writeOutcome';
import {
  type TeamAvailableCommunity,
  type TeamCommunity,
  TeamCommunitySchema,
  type TeamInvitation,
  type TeamMember,
  TeamOkReply,
  type TeamWorkspace,
  TeamWorkspaceSchema,
} from '@/records/team';
import { loadTeamCommunities, loadTeamWorkspaces } from '@/team/data/teamQueries';
import {
  isActiveEditor,
  loadMembers,
  loadSentInvitations,
  type OwnedTeam,
  teamPath,
} from './ownedTeam';

// All of these also succeed when the change has been made before: by an earlier press whose reply was lost, or on
// another device.

const changes = createOnceRunner('team_changes');

export const withdrawInvitation = (team: OwnedTeam, { id }: TeamInvitation) =>
  changes.change(`withdraw ${id}`, {
    send: () => team.client.request('delete', `${teamPath(team)}/invitations/${id}`, z.unknown()),
    // `|| undefined` turns `false` into "not found". A pending invitation with this id gives
    // `!true`, so `undefined`; one that is gone from the list or has another state gives `true`.
    findDone: async () => {
      const invitations = await loadSentInvitations(team);
      return !invitations.some((each) => each.id === id && each.state === 'pending') || undefined;
    },
  });

export const removeEditor = (team: OwnedTeam, { id }: TeamMember) =>
  changes.change(`remove ${id}`, {
    send: () => team.client.request('delete', `${teamPath(team)}/members/${id}`, z.unknown()),
    // A member who is still listed but no longer passes `isActiveEditor` counts as removed,
    // because `findEditor` skips him.
    findDone: async () => (await findEditor(team, id)) === undefined || undefined,
  });

/**
 * Gives `undefined` both for an unknown id and for a member who is not an active editor, so
 * callers can't tell the two apart.
 */
const findEditor = async (team: OwnedTeam, id: string) =>
  (await loadMembers(team)).find((member) => member.id === id && isActiveEditor(member));

/**
 * Closes communities for an editor. The request holds all that he keeps, so it is made from his access as it is now:
 * what another device has closed meanwhile must stay closed.
 */
export async function closeForEditor(team: OwnedTeam, { id }: TeamMember, closed: string[]) {
  const [member, communities] = await Promise.all([
    findEditor(team, id),
    loadTeamCommunities(team.client, team.workspaceId),
  ]);
  // Nothing is sent when he is no longer an active editor or when none of the given communities is
  // open to him: the goal is already reached.
  if (!member?.community_ids.some((each) => closed.includes(each))) return;
  // Keeps what the team still has, he still has and the caller doesn't close. With team
  // communities a, b, c, his a, b, x and `closed` b, the request holds only a: x has left the team
  // and c was never his.
  const community_ids = communities
    .map((community) => community.id)
    .filter((each) => member.community_ids.includes(each) && !closed.includes(each));
  // An empty list is never sent. The caller gets an error that tells the owner to remove the
  // editor instead.
  if (community_ids.length === 0) {
    throw new Error(
      'Остальные группы этому человеку уже закрыли. Чтобы закрыть и последнюю, исключите его из команды.',
    );
  }
  await changes.change(`close ${id}`, {
    send: () =>
      team.client.request('patch', `${teamPath(team)}/members/${id}`, z.unknown(), {
        community_ids,
      }),
    // Done as soon as none of the closed ids is left, whatever else he has. An editor who is no
    // longer found has an empty list here and so counts as done too.
    findDone: async () => {
      const ids = (await findEditor(team, id))?.community_ids ?? [];
      return !ids.some((each) => closed.includes(each)) || undefined;
    },
  });
}

export const connectCommunity = (team: OwnedTeam, community: TeamAvailableCommunity) => {
  const { vk_group_id, name } = community;
  // Matches by VK's id, since the team's own id for the community is only known from a stored
  // record. It serves both as the condition of the recheck and to pick the record out of the
  // loaded list.
  const find = (communities: TeamCommunity[]) =>
    communities.find((each) => each.vk_group_id === vk_group_id);
  return verifyWrite(
    team.client.request('post', `${teamPath(team)}/communities`, TeamCommunitySchema, {
      vk_group_id,
      name,
    }),
    async () =>
      find(await recheckAfterDelay(() => loadTeamCommunities(team.client, team.workspaceId), find)),
  );
};

export const disconnectCommunity = (team: OwnedTeam, { id }: TeamCommunity) =>
  changes.change(`disconnect ${id}`, {
    send: () => team.client.request('delete', `${teamPath(team)}/communities/${id}`, TeamOkReply),
    // The id missing from the team's list is the proof; while it is listed, the result is
    // `undefined`.
    findDone: async () =>
      !(await loadTeamCommunities(team.client, team.workspaceId)).some(
        (community) => community.id === id,
      ) || undefined,
  });

export const restoreConnection = (team: OwnedTeam, { id }: TeamCommunity) =>
  verifyWrite(
    team.client.request('patch', `${teamPath(team)}/communities/${id}/connection`, TeamOkReply),
    async () => {
      // Being listed is not enough: the community must also have the status `connected`.
      const isRestored = (communities: TeamCommunity[]) =>
        communities.some((each) => each.id === id && each.connection_status === 'connected');
      const communities = await recheckAfterDelay(
        () => loadTeamCommunities(team.client, team.workspaceId),
        isRestored,
      );
      // The list holds no reply of the request, so a success found by reading is given the same
      // form as one.
      return isRestored(communities) ? { ok: true } : undefined;
    },
  );

export const allowEditorsAds = (team: OwnedTeam, editors_ads: boolean) =>
  verifyWrite(
    team.client.request('put', `${teamPath(team)}/editors-ads`, TeamWorkspaceSchema, {
      editors_ads,
    }),
    async () => {
      const isChanged = (workspace: TeamWorkspace) => workspace.editors_ads === editors_ads;
      const load = () => team.client.request('get', teamPath(team), TeamWorkspaceSchema);
      const workspace = await recheckAfterDelay(load, isChanged);
      // The loaded workspace is tested once more, so that one with the old setting gives
      // `undefined` and isn't passed on as the result.
      return isChanged(workspace) ? workspace : undefined;
    },
  );

export const closeTeam = (team: OwnedTeam) =>
  changes.change(`end ${team.workspaceId}`, {
    send: () => team.client.request('delete', teamPath(team), TeamOkReply),
    // A closed team is recognised by its absence from the workspaces of this account.
    findDone: async () =>
      !(await loadTeamWorkspaces(team.client)).some(({ id }) => id === team.workspaceId) ||
      undefined,
  });
