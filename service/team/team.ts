/*
 * Serves the team routes for the caller's state, his email confirmation and the workspaces
 * themselves, and hooks in the routes for communities, members and invitations. Handlers for a
 * single workspace go through enter or enterAsOwner before they touch it; those end the request on
 * refusal, so the code after them can rely on the membership. Workspaces live in the list from
 * getWorkspaces and are changed in place.
 */
import { z } from 'zod';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { MAIL_CODE } from '../auth';
import { type Family, readBody, refuse } from '../family';
import { teamCommunities } from './teamCommunities';
import { teamInvitations } from './teamInvitations';
import { teamMembers } from './teamMembers';
import {
  asSeenBy,
  enter,
  enterAsOwner,
  findMemberships,
  getWorkspaces,
  newMembership,
  record,
  type Workspace,
} from './workspaces';

export const team: Family = (app) => {
  app.get('/team/state', (c) => {
    const { email, emailVerified, data } = c.var.account;
    // Only an explicit false switches teams off; an account whose data lacks the field has them
    // enabled.
    return c.json({ enabled: data.team !== false, email, email_verified: emailVerified });
  });

  app.post('/team/email/request', (c) => c.json({ ok: true }));

  app.post('/team/email/confirm', async (c) => {
    const { code } = await readBody(c, z.object({ code: z.string() }));
    if (code !== MAIL_CODE) refuse(400, 'Неверный или устаревший код');
    // Accepting an invitation through its route depends on this flag.
    c.var.account.emailVerified = true;
    return c.json({ ok: true });
  });

  app.get('/team/workspaces', (c) =>
    c.json(findMemberships(c.var.world, c.var.account).map(asSeenBy)),
  );

  app.post('/team/workspaces', async (c) => {
    // The name is trimmed before its length is checked, so a name of spaces alone is refused as
    // empty.
    const { name } = await readBody(c, z.object({ name: z.string().trim().min(1).max(100) }));
    // The owner's grants stay empty for good: access checks look at his role first, so an empty
    // list does not shut him out.
    const member = newMembership(c.var.account, 'owner', []);
    // The owner is held twice, as owner and as a member. enter looks only among the members, so
    // without that entry he could not open his own workspace.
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
    getWorkspaces(c.var.world).push(workspace);
    record(workspace, c.var.account, 'workspace.created');
    return c.json(asSeenBy({ workspace, member }), 201);
  });

  teamCommunities(app);
  teamMembers(app);
  teamInvitations(app);

  app.get('/team/workspaces/:id', (c) =>
    c.json(asSeenBy(enter(c.var.world, c.var.account, c.req.param('id')))),
  );

  app.delete('/team/workspaces/:id', (c) => {
    const all = getWorkspaces(c.var.world);
    // enterAsOwner runs before splice, so a refusal removes nothing. It returns the very object
    // from the list, which keeps indexOf from giving -1, and splice at -1 would delete the last
    // workspace.
    all.splice(all.indexOf(enterAsOwner(c.var.world, c.var.account, c.req.param('id'))), 1);
    return c.json({ ok: true });
  });

  app.put('/team/workspaces/:id/editors-ads', async (c) => {
    const { editors_ads } = await readBody(c, z.object({ editors_ads: z.boolean() }));
    const id = c.req.param('id');
    enterAsOwner(c.var.world, c.var.account, id).editors_ads = editors_ads;
    // Entered a second time because asSeenBy needs the membership too, while enterAsOwner returns
    // just the workspace.
    return c.json(asSeenBy(enter(c.var.world, c.var.account, id)));
  });

  app.get('/team/workspaces/:id/audit', (c) => {
    const { workspace, member } = enter(c.var.world, c.var.account, c.req.param('id'));
    // An editor reads nothing about communities that are closed to him.
    const events = workspace.audit.filter(
      ({ community_id }) =>
        member.role === 'owner' || !community_id || member.community_ids.includes(community_id),
    );
    // Events are stored newest first, so the slice keeps the latest ones, 100 unless the query
    // sets a limit.
    return c.json(events.slice(0, Number(c.req.query('limit') ?? 100)));
  });
};
