/*
 * Checks the owner's writes against a test service when a reply is lost or another device was
 * faster. Every test that needs a team opens one through `openTeam` and works on two sides: `team`
 * goes through the app's own client, while `owner.request` talks to the service directly, to
 * change things behind the app's back and to read what really happened. Faults make the service
 * act without the app learning of it, so the tests can tell a write that is repeated from one that
 * is recognised as done.
 */
import { queryClient } from '@/core/cache/sessionCache';
import type { TeamInvitation, TeamMember } from '@/records/team';
import { createTeamClient } from '@/team/data/teamClient';
import { createTeamLifetime } from '@/team/data/teamLifetime';
import { fastForward } from '@/testing/fastForward';
import { signInTestAccount } from '@/testing/testSignIn';
import { KITCHEN, SHELTER, TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { passTime } from '../../../service/testing/passTime';
import { testAccount } from '../../../service/testing/testAccount';
import { testService } from '../../../service/testing/testService';
import { testTeam } from '../../../service/testing/testTeam';
import { isEmailAddress, sendInvitation } from './invitations';
import { closeForEditor, removeEditor, withdrawInvitation } from './teamChanges';

const service = testService();
const DAY = 24 * 3600_000;

/** A team with an editor who works with three communities. */
async function openTeam() {
  const owner = await signInTestAccount(service.url, { data: connectedAccount() });
  const { workspace, path, findEditor } = await testTeam(
    owner,
    await testAccount(service.url),
    TOWN,
    KITCHEN,
    SHELTER,
  );

  const team = {
    client: createTeamClient(createTeamLifetime(), queryClient),
    workspaceId: workspace.id,
  };
  // Reads from the service, not the app's cache, and counts only waiting invitations, so answered
  // ones don't blur the expectations.
  const getInvitations = async () => {
    const all = await owner.request<TeamInvitation[]>('GET', `${path}/invitations`);
    return all.filter(({ state }) => state === 'pending');
  };
  // The cast holds because the team has just been opened with its editor.
  const member = (await findEditor()) as TeamMember;
  return { owner, team, path, member, findEditor, getInvitations };
}

test('an invitation whose reply was lost is sent once; what was changed since is not taken for sent', async () => {
  const { owner, team, path, member, getInvitations } = await openTeam();
  const body = { email: 'Marta@example.com', community_ids: member.community_ids.slice(0, 1) };
  // The lists fail too, so the outcome stays unknown until the next press.
  await owner.fault(
    { method: 'POST', path: `${path}/invitations`, lost: 'reply' },
    { path: `${path}/invitations`, skip: 1, times: 99, status: 502 },
  );
  // The app can't know the outcome here: the reply is lost and the list that could settle it fails
  // as well. The invitation itself does exist on the service, as the next step shows.
  await expect(fastForward(sendInvitation(team, body))).rejects.toThrow();
  await owner.clearFaults();

  // The address differs from the waiting invitation, so it isn't taken for this one's lost reply.
  // The owner is told about the earlier one instead.
  const changed = sendInvitation(team, { ...body, email: 'denis@example.com' });
  await expect(changed).rejects.toThrow(/^Прежнее приглашение всё-таки ушло: Marta@example.com/);
  // Still one: the changed invitation was held back, not sent along with the message.
  expect(await getInvitations()).toMatchObject([{ email: body.email }]);
  // The same call now goes through, since the earlier outcome has been cleared up. Marta's and
  // Denis's invitations both wait, which makes two.
  await sendInvitation(team, { ...body, email: 'denis@example.com' });
  expect(await getInvitations()).toHaveLength(2);
});

test.each(['has expired', 'was accepted'])(
  'a colleague is invited again weeks after an invitation whose reply was lost, and which %s',
  async (outcome) => {
    const { owner, team, path, member, getInvitations } = await openTeam();
    // The one difference between the two cases: whether the invited colleague accepts or leaves
    // the invitation to expire.
    const invited = await testAccount(service.url, {
      data: { acceptsInvitations: outcome === 'was accepted' },
    });
    const body = { email: invited.email, community_ids: member.community_ids.slice(0, 1) };
    await owner.fault(
      { method: 'POST', path: `${path}/invitations`, lost: 'reply' },
      { path: `${path}/invitations`, skip: 1, times: 99, status: 502 },
    );
    await expect(fastForward(sendInvitation(team, body))).rejects.toThrow();
    await owner.clearFaults();
    await invited.finishWork();
    const members = await owner.request<TeamMember[]>('GET', `${path}/members`);
    const joined = members.find(({ email }) => email === invited.email);
    // Guards the setup: without it the accepted case could pass although nobody had joined.
    expect(Boolean(joined)).toBe(outcome === 'was accepted');
    // He must leave the team before he can be invited anew. His accepted invitation is what the
    // app must not mistake for a lost reply.
    if (joined) await owner.request('DELETE', `${path}/members/${joined.id}`);

    // Long enough for an unanswered invitation to run out. The app still remembers an unconfirmed
    // send, but an invitation that has expired or been accepted no longer stands for it.
    passTime(35 * DAY);
    await sendInvitation(team, body);
    // One waiting invitation proves a new one was really sent; had the old one been accepted as
    // proof, the list would be empty.
    expect(await getInvitations()).toMatchObject([{ email: invited.email }]);
  },
);

test.each(['closed for the editor', 'disconnected from the team'])(
  'a community that another device has %s is not sent as open',
  async (change) => {
    const { owner, team, path, member, findEditor } = await openTeam();
    // The defaults only satisfy the type checker, as the team is opened with three communities.
    const [first = '', second = '', third = ''] = member.community_ids;
    // Either way the service keeps the first two for the editor, while `member` in this test still
    // lists all three, as on a device that hasn't reloaded.
    if (change.startsWith('closed')) {
      const community_ids = [first, second];
      await owner.request('PATCH', `${path}/members/${member.id}`, { community_ids });
    } else await owner.request('DELETE', `${path}/communities/${third}`);

    // Closing the first must leave only the second. Working from the outdated `member` alone would
    // name the third as open as well.
    await closeForEditor(team, member, [first]);
    expect((await findEditor())?.community_ids).toEqual([second]);
    // The second is now the last one left, and an editor can't be left with none: the error tells
    // the owner to remove him instead.
    await expect(closeForEditor(team, member, [second])).rejects.toThrow('исключите его');
  },
);

// With a lost reply the service deletes but the app doesn't hear of it; otherwise the deletion is
// made beforehand by a direct request. Both times the app meets something already gone.
test.each([true, false])(
  'a removal ends well when it was done before (reply lost: %s)',
  async (isLost) => {
    const { owner, team, path, member, findEditor, getInvitations } = await openTeam();
    const community_ids = member.community_ids.slice(0, 1);
    await owner.request('POST', `${path}/invitations`, { email: 'a@example.com', community_ids });
    const [invitation] = await getInvitations();
    const paths = [`${path}/members/${member.id}`, `${path}/invitations/${invitation?.id}`];
    for (const each of paths) {
      if (isLost) await owner.fault({ method: 'DELETE', path: each, lost: 'reply' });
      else await owner.request('DELETE', each);
    }
    // Neither call may throw: what the owner wanted is already so, and an error would claim the
    // opposite.
    await removeEditor(team, member);
    await withdrawInvitation(team, invitation as TeamInvitation);
    expect([await findEditor(), await getInvitations()]).toEqual([undefined, []]);
  },
);

test('an invitation needs an address that can exist', () => {
  // Only the first passes. The others lack a dot after the "@", have nothing before or after that
  // dot, hold a second "@" or a space, or have nothing in front of the "@".
  const addresses = ['a@b.ru', 'a@b', 'a@.ru', 'a@b.', 'a@b@c.ru', 'a b@c.ru', '@b.ru'];
  expect(addresses.filter(isEmailAddress)).toEqual(['a@b.ru']);
});
