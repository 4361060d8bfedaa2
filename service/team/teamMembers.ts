/*
 * Lets the owner list members, change an editor's grants and remove him, and lets an editor leave
 * by himself. Nobody is deleted from the list: removal and leaving set the state to revoked, which
 * enter turns into a refusal and which a later accepted invitation can undo.
 */
import { type Family, readBody, refuse } from '../family';
import { checkGrants, Grants } from './grants';
import { enter, enterAsOwner, record, refuseTeam, type Workspace } from './workspaces';

export const teamMembers: Family = (app) => {
  app.get('/team/workspaces/:id/members', (c) => {
    const workspace = enterAsOwner(c.var.world, c.var.account, c.req.param('id'));
    // The account is taken out of the spread so that the reply carries three of its fields and not
    // the whole object. Revoked members are listed too, with their state.
    return c.json(
      workspace.members.map(({ account, ...member }) => ({
        ...member,
        user_id: account.id,
        display_name: account.name,
        email: account.email,
      })),
    );
  });

  // The owner never matches, so his membership can be neither changed nor revoked through these
  // routes.
  const findEditor = (workspace: Workspace, id: string) =>
    workspace.members.find(
      (member) => member.id === id && member.role === 'editor' && member.state === 'active',
    ) ?? refuse(404, 'Этого участника уже нет');

  app.patch('/team/workspaces/:id/members/:member', async (c) => {
    const workspace = enterAsOwner(c.var.world, c.var.account, c.req.param('id'));
    const { community_ids } = await readBody(c, Grants);
    checkGrants(workspace, community_ids);
    const member = findEditor(workspace, c.req.param('member'));
    // The new list replaces the old one, unlike an accepted invitation, which adds to it: [a, b]
    // changed to [b] leaves [b], and access_version goes from 1 to 2.
    Object.assign(member, { community_ids, access_version: member.access_version + 1 });
    record(workspace, c.var.account, 'member.grants_changed', {
      object_label: member.account.name,
    });
    return c.json({ ok: true });
  });

  app.delete('/team/workspaces/:id/members/:member', (c) => {
    const workspace = enterAsOwner(c.var.world, c.var.account, c.req.param('id'));
    const member = findEditor(workspace, c.req.param('member'));
    Object.assign(member, { state: 'revoked', access_version: member.access_version + 1 });
    record(workspace, c.var.account, 'member.revoked', { object_label: member.account.name });
    return c.json({ ok: true });
  });

  app.post('/team/workspaces/:id/leave', (c) => {
    const { workspace, member } = enter(c.var.world, c.var.account, c.req.param('id'));
    if (member.role === 'owner') refuseTeam(409, 'action_forbidden', 'Владелец не может выйти');
    // A second attempt to leave does not get this far, because enter refuses a revoked member with
    // 403.
    member.state = 'revoked';
    record(workspace, c.var.account, 'membership.left');
    return c.json({ ok: true });
  });
};
