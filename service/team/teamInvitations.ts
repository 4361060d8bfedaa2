/*
 * Carries an invitation from the owner's request to the invited person's answer. An invitation
 * starts as pending and ends as accepted, declined, revoked or expired; the handlers act on it
 * only while it is pending. Expiry has no timer: getInvitations marks overdue ones when the list
 * is read, so handlers read through it before they judge a state. Both the accept route and the
 * scheduled acceptance end in accept, which creates or extends the membership.
 */
import { z } from 'zod';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { type Family, readBody, refuse } from '../family';
import { later } from '../later';
import type { Account, World } from '../world';
import { checkGrants, Grants } from './grants';
import {
  enterAsOwner,
  getWorkspaces,
  newMembership,
  record,
  refuseTeam,
  type Workspace,
} from './workspaces';

const WEEK = 7 * 24 * 60 * 60 * 1000;

type Invitation = Workspace['invitations'][number];

/** As they are now: those whose time is up have expired. */
function getInvitations({ invitations }: Workspace) {
  for (const invitation of invitations) {
    // An invitation is over at the exact moment it expires, not just after it.
    const isOver = Date.parse(invitation.expires_at) <= Date.now();
    // Only pending ones expire; an accepted or revoked invitation keeps its state after its week
    // is up.
    if (invitation.state === 'pending' && isOver) invitation.state = 'expired';
  }
  return invitations;
}

function accept(workspace: Workspace, invitation: Invitation, account: Account) {
  invitation.state = 'accepted';
  // Looks for a membership in any state, so a removed editor gets his old entry back. A second
  // entry would go unnoticed, since enter takes the first match.
  const former = workspace.members.find((member) => member.account === account);
  if (former) {
    // An active editor keeps his grants, a returning one starts afresh. Active with [a] and
    // invited to [a, b] gives [a, b]; revoked with [a] and invited to [b] gives just [b].
    const kept = former.state === 'active' ? former.community_ids : [];
    Object.assign(former, {
      state: 'active',
      access_version: former.access_version + 1,
      community_ids: [...new Set([...kept, ...invitation.community_ids])],
    });
  } else {
    // The membership shares this array with the invitation, so grants must be replaced by a new
    // array, as is done elsewhere, and not changed in place.
    workspace.members.push(newMembership(account, 'editor', invitation.community_ids));
  }
  record(workspace, account, 'invitation.accepted');
}

export const teamInvitations: Family = (app) => {
  app.get('/team/workspaces/:id/invitations', (c) =>
    c.json(getInvitations(enterAsOwner(c.var.world, c.var.account, c.req.param('id')))),
  );

  app.post('/team/workspaces/:id/invitations', async (c) => {
    const workspace = enterAsOwner(c.var.world, c.var.account, c.req.param('id'));
    const { email, community_ids } = await readBody(
      c,
      Grants.extend({ email: z.email('Проверьте адрес почты') }),
    );
    checkGrants(workspace, community_ids);
    if (
      getInvitations(workspace).some((each) => each.email === email && each.state === 'pending')
    ) {
      refuseTeam(409, 'duplicate', 'Этому человеку приглашение уже отправлено');
    }
    const invited = c.var.world.byEmail(email);
    // An address without an account gives undefined here, which matches no member, and the
    // invitation is still created. A revoked member is found but passes the checks below, so he
    // can be invited back.
    const member = workspace.members.find(({ account }) => account === invited);
    if (member?.role === 'owner') refuse(422, 'Вы и так в команде');
    // For an editor, an invitation is the only way to further communities.
    if (
      member?.state === 'active' &&
      community_ids.every((id) => member.community_ids.includes(id))
    ) {
      refuseTeam(409, 'duplicate', 'Этот человек уже ведёт эти группы');
    }
    // The workspace and community names are copied, so the invitation goes on showing those of the
    // moment it was made.
    const invitation: Invitation = {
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
    };
    workspace.invitations.unshift(invitation);
    record(workspace, c.var.account, 'invitation.created', { object_label: email });
    if (invited?.data.acceptsInvitations) {
      later(invited, 15, () => {
        // The state is checked again when the callback runs, because the owner may have revoked
        // the invitation or the person may have answered it meanwhile.
        if (invitation.state === 'pending') accept(workspace, invitation, invited);
      });
    }
    return c.json({ ok: true });
  });

  app.delete('/team/workspaces/:id/invitations/:invitation', (c) => {
    const workspace = enterAsOwner(c.var.world, c.var.account, c.req.param('id'));
    const invitation = getInvitations(workspace).find(({ id }) => id === c.req.param('invitation'));
    // An unknown id leaves the state undefined, so it gets the same 404 as an invitation already
    // settled.
    if (invitation?.state !== 'pending') refuse(404, 'Приглашение уже не ждёт ответа');
    invitation.state = 'revoked';
    record(workspace, c.var.account, 'invitation.revoked', { object_label: invitation.email });
    return c.json({ ok: true });
  });

  // Goes from the address to the account on each call, so an invitation sent before the person had
  // an account turns up once byEmail finds him.
  const received = (world: World, account: Account) =>
    getWorkspaces(world).flatMap((workspace) =>
      getInvitations(workspace)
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
    // Declining comes before the email check, so it works with an unconfirmed address as well.
    if (c.req.param('answer') === 'decline') {
      invitation.state = 'declined';
      record(workspace, account, 'invitation.declined');
      return c.json({ ok: true });
    }
    if (!account.emailVerified) refuse(403, 'Сначала подтвердите почту');
    accept(workspace, invitation, account);
    return c.json({ ok: true });
  });
};
