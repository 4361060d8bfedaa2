/*
 * Turns an editor's request on the shared garage into a scope over the owner's records, and holds
 * the checks for working in it. openShared has to run first: the other exported functions take the
 * scope it returns, so they read the owner's account and not the caller's. Reads go through
 * getSharedItems, which narrows the owner's garage to one group. Writes to an existing item go
 * through forWriting, which adds the revision, status and ads checks.
 */
import type { Context } from 'hono';
import type { GarageItem } from '@/records/posts/garage';
import type { SharedGarageItem } from '@/records/posts/sharedGarage';
import { refuse, type ServiceEnv } from '../family';
import { checkRevision, getGarageItems } from '../garage/garageItems';
import { withStats } from '../garage/withStats';
import { connectionStatus, enter, refuseTeam } from './workspaces';

export const sharedBase = '/shared-garage/:workspace/:community';

/** The community of the path, for an editor who may work with it; its records are the owner's. */
export function openShared(c: Context<ServiceEnv>) {
  const { workspace: id = '', community: communityId } = c.req.param() as Record<string, string>;
  const { workspace, member } = enter(c.var.world, c.var.account, id);
  // The owner is turned away although he is a member: his posts are reached through his personal
  // garage.
  if (member.role === 'owner') {
    refuseTeam(409, 'owner_use_personal', 'Владелец работает в своём гараже');
  }
  const community = workspace.communities.find((each) => each.id === communityId);
  // Both halves are needed. Disconnecting a community leaves its id in the members' grants, so a
  // grant alone does not prove that the community is still in the team.
  if (!community || !member.community_ids.includes(community.id)) {
    refuseTeam(403, 'access_revoked', 'Доступ к группе закрыт');
  }
  const account = workspace.owner;
  // Items keep their target group as text, so the numeric id is converted here once for the strict
  // comparison in getSharedItems.
  return { workspace, community, account, group_id: String(community.vk_group_id) };
}

export type SharedScope = ReturnType<typeof openShared>;

export const getSharedItems = ({ account, group_id }: SharedScope) =>
  getGarageItems(account).filter(({ target_group }) => target_group === group_id);

const isOpen = ({ status }: GarageItem) => ['pending', 'scheduled', 'failed'].includes(status);

/**
 * The fixed values come after the spread so that they replace what withStats returned. With
 * editors_ads off, a pending ad gets can_edit false while a pending plain post gets true.
 */
export const shown = ({ account, workspace }: SharedScope, item: GarageItem): SharedGarageItem => ({
  ...withStats(account, item),
  fail_code: null,
  can_edit: isOpen(item) && (!item.is_ad || workspace.editors_ads),
  bot_answers: null,
  bot_advertiser_incomplete: false,
});

/**
 * Searches only this group's items, so an id from another group of the same owner ends in 404 like
 * one that does not exist.
 */
export const find = (scope: SharedScope, id: string) =>
  getSharedItems(scope).find((item) => item.id === id) ??
  refuseTeam(404, 'content_unavailable', 'Записи больше нет');

/**
 * Null and undefined count as "not an ad", so a body that leaves the flag out can be passed as it
 * is.
 */
export function checkAds({ workspace }: SharedScope, isAd: boolean | null | undefined) {
  if (isAd && !workspace.editors_ads) {
    refuseTeam(403, 'ads_forbidden', 'Владелец не разрешил редакторам рекламу');
  }
}

/** Finds the item that a write is for. The write must name its revision. */
export function forWriting(c: Context<ServiceEnv>, scope: SharedScope, id: string) {
  const revision = c.req.query('if_rev');
  if (!revision) refuse(422, [{ loc: ['query', 'if_rev'], msg: 'Не указана версия записи' }]);
  const item = find(scope, id);
  checkRevision(item, revision);
  if (!isOpen(item)) refuseTeam(409, 'status_locked', 'Этот пост уже вышел, изменить его нельзя');
  // This looks at the stored flag only. A write that turns a plain post into an ad has to call
  // checkAds with the requested value as well.
  checkAds(scope, item.is_ad);
  return item;
}

export function checkConnection({ account, community }: SharedScope) {
  // Anything but "connected" stops the request, including reconnect_required, where the owner is
  // logged in but under another page name.
  if (connectionStatus(account, community) !== 'connected') {
    refuseTeam(409, 'owner_connection', 'Владельцу нужно заново войти в VK');
  }
}
