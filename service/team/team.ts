import { z } from 'zod';
import { generateUuidv7 } from '@/records/stamps';
import { MAIL_CODE } from '../auth';
import { type Family, readBody, refuse } from '../family';
import { settingsOf } from '../settings';
import type { Account, World } from '../world';
import {
  asSeenBy,
  connectionStatus,
  enter,
  enterAsOwner,
  membershipsOf,
  newMembership,
  record,
  refuseTeam,
  type Workspace,
  workspacesOf,
} from './workspaces';

const WEEK = 7 * 24 * 60 * 60 * 1000;

const ok = { ok: true };
const Grants = z.object({
  community_ids: z.array(z.guid()).min(1, 'Выберите хотя бы одну группу'),
});

function checkGrants(workspace: Workspace, ids: string[]) {
  if (!ids.every((id) => workspace.communities.some((community) => community.id === id))) {
    refuse(422, 'Одна из групп уже не подключена к команде');
  }
}

export const team: Family = (app) => {
  app.get('/team/state', (c) => {
    const { email, emailVerified, data } = c.var.account;
    return c.json({ enabled: data.team !== false, email, email_verified: emailVerified });
  });

  app.post('/team/email/request', (c) => c.json(ok));

  app.post('/team/email/confirm', async (c) => {
    const { code } = await readBody(c, z.object({ code: z.string() }));
    if (code !== MAIL_CODE) refuse(400, 'Неверный или устаревший код');
    c.var.account.emailVerified = true;
    return c.json(ok);
  });

  app.get('/team/workspaces', (c) =>
    c.json(membershipsOf(c.var.world, c.var.account).map(asSeenBy)),
  );

  app.post('/team/workspaces', async (c) => {
    const { name } = await readBody(c, z.object({ name: z.string().trim().min(1).max(100) }));
    const member = newMembership(c.var.account, 'owner', []);
    const workspace: Workspace = {
      id: generateUuidv7(),
      name,
      editors_ads: false,
      owner: c.var.account,
      communities: [],
      members: [member],
      invitations: [],
      audit: [],
    };
    workspacesOf(c.var.world).push(workspace);
    record(workspace, c.var.account, 'workspace.created');
    return c.json(asSeenBy({ workspace, member }), 201);
  });

  addCommunities(app);
  addMembers(app);
  addInvitations(app);

  app.get('/team/workspaces/:id', (c) =>
    c.json(asSeenBy(enter(c.var.world, c.var.account, c.req.param('id')))),
  );

  app.delete('/team/workspaces/:id', (c) => {
    const all = workspacesOf(c.var.world);
    all.splice(all.indexOf(enterAsOwner(c.var.world, c.var.account, c.req.param('id'))), 1);
    return c.json(ok);
  });

  app.put('/team/workspaces/:id/editors-ads', async (c) => {
    const { editors_ads } = await readBody(c, z.object({ editors_ads: z.boolean() }));
    const id = c.req.param('id');
    enterAsOwner(c.var.world, c.var.account, id).editors_ads = editors_ads;
    return c.json(asSeenBy(enter(c.var.world, c.var.account, id)));
  });

  app.get('/team/workspaces/:id/audit', (c) => {
    const workspace = enterAsOwner(c.var.world, c.var.account, c.req.param('id'));
    return c.json(workspace.audit.slice(0, Number(c.req.query('limit') ?? 100)));
  });
};

const addCommunities: Family = (app) => {
  app.get('/team/workspaces/:id/communities', (c) => {
    const { workspace, member } = enter(c.var.world, c.var.account, c.req.param('id'));
    const own = workspace.communities.filter(
      ({ id }) => member.role === 'owner' || member.community_ids.includes(id),
    );
    return c.json(
      own.map((community) => ({
        ...community,
        connection_status: connectionStatus(workspace.owner, community),
      })),
    );
  });

  app.get('/team/workspaces/:id/available-communities', (c) => {
    const { owner } = enterAsOwner(c.var.world, c.var.account, c.req.param('id'));
    return c.json(
      settingsOf(owner)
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
    const { groups } = settingsOf(workspace.owner);
    if (!groups.some(({ group_id }) => group_id === String(body.vk_group_id))) {
      refuse(422, 'Сначала подключите это сообщество в настройках');
    }
    if (workspace.communities.some(({ vk_group_id }) => vk_group_id === body.vk_group_id)) {
      refuseTeam(409, 'duplicate', 'Эта группа уже в команде');
    }
    const community = { id: generateUuidv7(), ...body };
    workspace.communities.push(community);
    record(workspace, c.var.account, 'community.connected', { community });
    return c.json(
      { ...community, connection_status: connectionStatus(workspace.owner, community) },
      201,
    );
  });

  const find = (workspace: Workspace, id: string) =>
    workspace.communities.find((community) => community.id === id) ??
    refuse(404, 'Этой группы в команде уже нет');

  app.delete('/team/workspaces/:id/communities/:community', (c) => {
    const workspace = enterAsOwner(c.var.world, c.var.account, c.req.param('id'));
    const community = find(workspace, c.req.param('community'));
    workspace.communities.splice(workspace.communities.indexOf(community), 1);
    record(workspace, c.var.account, 'community.disconnected', { community });
    return c.json(ok);
  });

  app.patch('/team/workspaces/:id/communities/:community/connection', (c) => {
    const workspace = enterAsOwner(c.var.world, c.var.account, c.req.param('id'));
    const community = find(workspace, c.req.param('community'));
    if (connectionStatus(workspace.owner, community) !== 'connected') {
      refuseTeam(409, 'owner_connection', 'Сначала заново войдите в VK');
    }
    record(workspace, c.var.account, 'community.reconnected', { community });
    return c.json(ok);
  });
};

const addMembers: Family = (app) => {
  app.get('/team/workspaces/:id/members', (c) => {
    const workspace = enterAsOwner(c.var.world, c.var.account, c.req.param('id'));
    return c.json(
      workspace.members.map(({ account, ...member }) => ({
        ...member,
        user_id: account.id,
        display_name: account.name,
        email: account.email,
      })),
    );
  });

  const findEditor = (workspace: Workspace, id: string) =>
    workspace.members.find((member) => member.id === id && member.role === 'editor') ??
    refuse(404, 'Этого участника уже нет');

  app.patch('/team/workspaces/:id/members/:member', async (c) => {
    const workspace = enterAsOwner(c.var.world, c.var.account, c.req.param('id'));
    const { community_ids } = await readBody(c, Grants);
    checkGrants(workspace, community_ids);
    const member = findEditor(workspace, c.req.param('member'));
    Object.assign(member, { community_ids, access_version: member.access_version + 1 });
    record(workspace, c.var.account, 'member.grants_changed', {
      object_label: member.account.name,
    });
    return c.json(ok);
  });

  app.delete('/team/workspaces/:id/members/:member', (c) => {
    const workspace = enterAsOwner(c.var.world, c.var.account, c.req.param('id'));
    const member = findEditor(workspace, c.req.param('member'));
    Object.assign(member, { state: 'revoked', access_version: member.access_version + 1 });
    record(workspace, c.var.account, 'member.revoked', { object_label: member.account.name });
    return c.json(ok);
  });

  app.post('/team/workspaces/:id/leave', (c) => {
    const { workspace, member } = enter(c.var.world, c.var.account, c.req.param('id'));
    if (member.role === 'owner') refuseTeam(409, 'action_forbidden', 'Владелец не может выйти');
    member.state = 'revoked';
    record(workspace, c.var.account, 'membership.left');
    return c.json(ok);
  });
};

const addInvitations: Family = (app) => {
  app.get('/team/workspaces/:id/invitations', (c) =>
    c.json(enterAsOwner(c.var.world, c.var.account, c.req.param('id')).invitations),
  );

  app.post('/team/workspaces/:id/invitations', async (c) => {
    const workspace = enterAsOwner(c.var.world, c.var.account, c.req.param('id'));
    const { email, community_ids } = await readBody(
      c,
      Grants.extend({ email: z.email('Проверьте адрес почты') }),
    );
    checkGrants(workspace, community_ids);
    if (workspace.invitations.some((each) => each.email === email && each.state === 'pending')) {
      refuseTeam(409, 'duplicate', 'Этому человеку приглашение уже отправлено');
    }
    const active = workspace.members.filter(({ state }) => state === 'active');
    if (active.some(({ account }) => account === c.var.world.byEmail(email))) {
      refuseTeam(409, 'duplicate', 'Этот человек уже в команде');
    }
    workspace.invitations.unshift({
      id: generateUuidv7(),
      workspace_id: workspace.id,
      workspace_name: workspace.name,
      community_ids,
      community_names: workspace.communities
        .filter(({ id }) => community_ids.includes(id))
        .map(({ name }) => name),
      state: 'pending',
      expires_at: new Date(Date.now() + WEEK).toISOString(),
      email,
    });
    record(workspace, c.var.account, 'invitation.created', { object_label: email });
    return c.json(ok);
  });

  app.delete('/team/workspaces/:id/invitations/:invitation', (c) => {
    const workspace = enterAsOwner(c.var.world, c.var.account, c.req.param('id'));
    const invitation = workspace.invitations.find(({ id }) => id === c.req.param('invitation'));
    if (invitation?.state !== 'pending') refuse(404, 'Приглашение уже не ждёт ответа');
    invitation.state = 'revoked';
    record(workspace, c.var.account, 'invitation.revoked', { object_label: invitation.email });
    return c.json(ok);
  });

  const received = (world: World, account: Account) =>
    workspacesOf(world).flatMap((workspace) =>
      workspace.invitations
        .filter(({ email }) => world.byEmail(email) === account)
        .map((invitation) => ({ workspace, invitation })),
    );

  app.get('/team/invitations', (c) =>
    c.json(received(c.var.world, c.var.account).map(({ invitation }) => invitation)),
  );

  app.post('/team/invitations/:invitation/:answer{accept|decline}', (c) => {
    const { account, world } = c.var;
    const found = received(world, account).find(
      ({ invitation }) => invitation.id === c.req.param('invitation'),
    );
    if (found?.invitation.state !== 'pending') refuse(404, 'Приглашение больше не действует');
    const { workspace, invitation } = found;
    if (c.req.param('answer') === 'decline') {
      invitation.state = 'declined';
      record(workspace, account, 'invitation.declined');
      return c.json(ok);
    }
    if (!account.emailVerified) refuse(403, 'Сначала подтвердите почту');
    invitation.state = 'accepted';
    const former = workspace.members.find((member) => member.account === account);
    if (former) {
      const access_version = former.access_version + 1;
      const { community_ids } = invitation;
      Object.assign(former, { state: 'active', access_version, community_ids });
    } else {
      workspace.members.push(newMembership(account, 'editor', invitation.community_ids));
    }
    record(workspace, account, 'invitation.accepted');
    return c.json(ok);
  });
};
