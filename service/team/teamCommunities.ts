/*
 * Lists, connects, disconnects and reconnects the VK groups of a workspace. Only the owner may
 * change them, while an editor may list those granted to him. Each connected group remembers the
 * name of the VK page it was connected under; connectionStatus compares that name with the owner's
 * present login whenever a status is needed, so the status itself is never stored.
 */
import { z } from 'zod';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { type Family, readBody, refuse } from '../family';
import { getSettings } from '../settings';
import {
  connectionStatus,
  enter,
  enterAsOwner,
  record,
  refuseTeam,
  type Workspace,
} from './workspaces';

/**
 * Picks the fields one by one so that vk_page stays out of the reply.
 */
const withStatus = ({ owner }: Workspace, community: Workspace['communities'][number]) => {
  const { id, vk_group_id, name } = community;
  return { id, vk_group_id, name, connection_status: connectionStatus(owner, community) };
};

export const teamCommunities: Family = (app) => {
  app.get('/team/workspaces/:id/communities', (c) => {
    const { workspace, member } = enter(c.var.world, c.var.account, c.req.param('id'));
    // Filters the workspace's communities and not the member's grants, so a grant for a
    // disconnected group yields nothing.
    const own = workspace.communities.filter(
      ({ id }) => member.role === 'owner' || member.community_ids.includes(id),
    );
    return c.json(own.map((community) => withStatus(workspace, community)));
  });

  app.get('/team/workspaces/:id/available-communities', (c) => {
    const { owner } = enterAsOwner(c.var.world, c.var.account, c.req.param('id'));
    // Number gives 0 for an empty id and NaN for one that is not numeric; both are falsy, so such
    // groups are not offered.
    return c.json(
      getSettings(owner)
        .groups.filter(({ group_id }) => Number(group_id))
        .map((group) => ({ vk_group_id: Number(group.group_id), name: group.display_name })),
    );
  });

  app.post('/team/workspaces/:id/communities', async (c) => {
    const workspace = enterAsOwner(c.var.world, c.var.account, c.req.param('id'));
    const body = await readBody(
      c,
      z.object({ vk_group_id: z.int().positive(), name: z.string().min(1) }),
    );
    const { groups, vk_auth } = getSettings(workspace.owner);
    // Settings hold group ids as text and the body holds a number: 123 has to become "123" to
    // match.
    if (!groups.some(({ group_id }) => group_id === String(body.vk_group_id))) {
      refuse(422, 'Сначала подключите это сообщество в настройках');
    }
    if (workspace.communities.some(({ vk_group_id }) => vk_group_id === body.vk_group_id)) {
      refuseTeam(409, 'duplicate', 'Эта группа уже в команде');
    }
    // Zod drops unknown keys, so the spread body cannot overwrite the new id. Without a VK login
    // vk_page stays undefined, and connectionStatus then has no page name to compare.
    const community = { id: generateUuidv7(), ...body, vk_page: vk_auth?.name };
    workspace.communities.push(community);
    record(workspace, c.var.account, 'community.connected', { community });
    return c.json(withStatus(workspace, community), 201);
  });

  const find = (workspace: Workspace, id: string) =>
    workspace.communities.find((community) => community.id === id) ??
    refuse(404, 'Этой группы в команде уже нет');

  app.delete('/team/workspaces/:id/communities/:community', (c) => {
    const workspace = enterAsOwner(c.var.world, c.var.account, c.req.param('id'));
    const community = find(workspace, c.req.param('community'));
    // Grants that name this community are left in the memberships. They do not come back to life
    // if the same group is connected again, because it then gets a new id.
    workspace.communities.splice(workspace.communities.indexOf(community), 1);
    // The event is recorded after the removal from the object still in hand, which supplies its id
    // and name.
    record(workspace, c.var.account, 'community.disconnected', { community });
    return c.json({ ok: true });
  });

  app.patch('/team/workspaces/:id/communities/:community/connection', (c) => {
    const workspace = enterAsOwner(c.var.world, c.var.account, c.req.param('id'));
    const community = find(workspace, c.req.param('community'));
    const status = connectionStatus(workspace.owner, community);
    // Storing a new page name cannot cure a missing login or missing rights, so both end here. The
    // other two statuses go on, and reconnecting a connected group is allowed.
    if (status === 'login_required') {
      refuseTeam(409, 'owner_connection', 'Сначала заново войдите в VK');
    }
    if (status === 'permissions_required') {
      refuseTeam(409, 'owner_connection', 'Эта страница VK не редактор и не администратор группы');
    }
    // A group connected under page "A" while the owner is logged in as "B" reads
    // reconnect_required; once "B" is stored here the names agree and it reads connected.
    community.vk_page = getSettings(workspace.owner).vk_auth?.name;
    record(workspace, c.var.account, 'community.reconnected', { community });
    return c.json({ ok: true });
  });
};
