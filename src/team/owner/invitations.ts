import { createOnceRunner } from '@/core/api/createOnceRunner';
import { flushPendingSaves } from '@/core/session/autosaveTimer';
import { accountDraftStore, deleteDraft, readDrafts } from '@/drafts/draftStore';
import { usePersistedForm } from '@/drafts/usePersistedForm';
import { type TeamInvitation, TeamOkReply } from '@/records/team';
import { isExpired } from '@/team/data/isExpired';
import { loadSentInvitations, type OwnedTeam, teamPath } from './ownedTeam';

export type InvitationBody = { email: string; community_ids: string[] };

const invitations = createOnceRunner('sent_invitations');

/**
 * Sends an invitation. Throws when it turns out that an earlier one waits, whose reply was lost and which differs: an
 * invitation can't be changed.
 */
export async function sendInvitation(team: OwnedTeam, body: InvitationBody): Promise<void> {
  const sent = await invitations.create(team.workspaceId, {
    send: () => team.client.request('post', `${teamPath(team)}/invitations`, TeamOkReply, body),
    load: () => loadSentInvitations(team),
    body,
    isCreatedFrom,
  });
  if ('id' in sent && !isCreatedFrom(sent, body)) throw new Error(describeEarlier(sent, body));
}

/**
 * Only one that still waits for its answer stands for a lost reply: after any other, perhaps weeks old, the colleague
 * is to be invited again. The service may leave the address out, or write it in small letters.
 */
const isCreatedFrom = (invitation: TeamInvitation, body: InvitationBody) =>
  invitation.state === 'pending' &&
  !isExpired(invitation) &&
  isSameAddress(invitation.email ?? body.email, body.email) &&
  [...invitation.community_ids].sort().join() === [...body.community_ids].sort().join();

const isSameAddress = (one: string, other: string) => one.toLowerCase() === other.toLowerCase();

function describeEarlier({ email = '', community_names }: TeamInvitation, body: InvitationBody) {
  const groups = community_names.join(', ');
  return isSameAddress(email, body.email)
    ? `Прежнее приглашение всё-таки ушло. Группы в нём: ${groups}. Изменить его нельзя: отзовите его и отправьте новое.`
    : `Прежнее приглашение всё-таки ушло: ${email}, группы: ${groups}. Новое ещё не отправлено.`;
}

/** One "@", no spaces, and a dot inside the part behind it. */
export const isEmailAddress = (text: string) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text);

export const useInvitationForm = (workspaceId: string) =>
  usePersistedForm('team_invitation', workspaceId, () => ({ email: '', grants: [] as string[] }), {
    restoresQuietly: true,
  });

export type InvitationForm = NonNullable<ReturnType<typeof useInvitationForm>>;

/**
 * Deletes half-written invitations to all teams but these, for an owner who has lost a team or has agreed to lose his
 * changes.
 */
export async function keepInvitationsTo(workspaceIds: readonly string[]): Promise<void> {
  const store = accountDraftStore('team_invitation');
  // The form of a team that has just been closed must not save its draft once more.
  await flushPendingSaves();
  const others = [
    ...(await readDrafts(store)).map(({ id }) => id),
    ...(await invitations.readUnconfirmed()),
  ].filter((id) => !workspaceIds.includes(id));
  await Promise.all(others.flatMap((id) => [deleteDraft(store, id), invitations.confirm(id)]));
}
