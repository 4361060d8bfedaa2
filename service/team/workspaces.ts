/*
 * Holds the workspaces of a world and the rules that the team routes share: who may enter, how a
 * refusal is reported, how VK access is judged and how events are recorded. A request names a
 * workspace by id; enter turns that into the workspace and the caller's membership, and
 * enterAsOwner narrows it to the owner. Both return the stored objects, so whatever a handler
 * assigns to them takes effect at once.
 */
import { generateUuidv7, utcNow } from '@/records/idsAndTimes';
import type {
  TeamAuditEvent,
  TeamCommunity,
  TeamInvitation,
  TeamMember,
  TeamWorkspace,
} from '@/records/team';
import { refuse } from '../family';
import { getSettings, hasVkLogin } from '../settings';
import { type Account, perWorld, type World } from '../world';

/**
 * Members are matched by account identity, not by id, so this must be the same object that the
 * world holds.
 */
type Membership = Pick<TeamMember, 'id' | 'role' | 'state' | 'access_version'> & {
  account: Account;
  community_ids: string[];
};

/** With the name of the VK page through which its posts go out. */
type KeptCommunity = TeamCommunity & { vk_page?: string };

export type Workspace = {
  id: string;
  name: string;
  editors_ads: boolean;
  /**
   * Also present in members with the role "owner"; the access checks read that entry, while VK
   * settings and garage records are taken from here.
   */
  owner: Account;
  communities: KeptCommunity[];
  members: Membership[];
  invitations: (TeamInvitation & { email: string })[];
  /**
   * Newest first; record adds at the front and the audit route relies on it.
   */
  audit: TeamAuditEvent[];
};

export const getWorkspaces = perWorld(() => [] as Workspace[]);

/** Ends the request with an error that has a code, by which the app recognises it. */
export function refuseTeam(status: 403 | 404 | 409, code: string, detail: string): never {
  // The code travels in a header, apart from the readable detail.
  refuse(status, detail, { 'X-Team-Error': code });
}

export const newMembership = (
  account: Account,
  role: Membership['role'],
  community_ids: string[],
): Membership => ({
  id: generateUuidv7(),
  account,
  role,
  state: 'active',
  access_version: 1,
  community_ids,
});

/**
 * Leaves out revoked memberships silently, where enter would refuse: an empty array vanishes in
 * flatMap.
 */
export const findMemberships = (world: World, account: Account) =>
  getWorkspaces(world).flatMap((workspace) => {
    const member = workspace.members.find((each) => each.account === account);
    return member?.state === 'active' ? { workspace, member } : [];
  });

export function enter(world: World, account: Account, id: string) {
  const workspace = getWorkspaces(world).find((each) => each.id === id);
  const member = workspace?.members.find((each) => each.account === account);
  // An unknown workspace and one the caller does not belong to get the same reply, so an outsider
  // cannot learn that an id exists.
  if (!workspace || !member) refuseTeam(404, 'scope_unavailable', 'Этой команды больше нет');
  // A former member gets his own code, which works only because revoked memberships are kept.
  if (member.state === 'revoked') refuseTeam(403, 'access_revoked', 'Доступ к команде закрыт');
  return { workspace, member };
}

export function enterAsOwner(world: World, account: Account, id: string) {
  const { workspace, member } = enter(world, account, id);
  if (member.role !== 'owner') {
    refuseTeam(403, 'action_forbidden', 'Это может только владелец команды');
  }
  return workspace;
}

export const asSeenBy = ({ workspace, member }: ReturnType<typeof enter>): TeamWorkspace => ({
  id: workspace.id,
  name: workspace.name,
  role: member.role,
  access_version: member.access_version,
  editors_ads: workspace.editors_ads,
});

/** Posts of a team go out through its owner's VK. */
export function connectionStatus(owner: Account, { vk_group_id, vk_page }: KeptCommunity) {
  // The order decides which problem is reported: a missing login comes before missing rights, and
  // those before a changed page.
  if (!hasVkLogin(owner)) return 'login_required';
  const { vk_auth } = getSettings(owner);
  if (vk_auth?.groups_without_rights.includes(String(vk_group_id))) return 'permissions_required';
  // Without a remembered page there is nothing to compare, so the group counts as connected.
  // Remembered "A" with a login as "B" gives reconnect_required.
  return vk_page && vk_page !== vk_auth?.name ? 'reconnect_required' : 'connected';
}

export function record(
  workspace: Workspace,
  actor: Account,
  action: string,
  about: {
    community?: TeamCommunity;
    object_id?: string;
    object_label?: string;
    created_at?: string;
  } = {},
) {
  // Ids and names are copied as they are now, so an event stays readable after its community is
  // disconnected. Details that the caller leaves out become null, and the time defaults to the
  // present.
  workspace.audit.unshift({
    id: generateUuidv7(),
    actor_user_id: actor.id,
    actor_email: actor.email,
    actor_display_name: actor.name,
    community_id: about.community?.id ?? null,
    community_name: about.community?.name ?? null,
    object_id: about.object_id ?? null,
    object_label: about.object_label ?? null,
    action,
    result: 'ok',
    created_at: about.created_at ?? utcNow(),
    request_id: null,
  });
}
