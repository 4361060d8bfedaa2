import { z } from 'zod';
import { createOnceRunner } from '@/core/api/createOnceRunner';
import type { TeamInvitation } from '@/records/team';
import type { TeamClient } from './teamClient';
import { loadTeamInvitations, loadTeamWorkspaces } from './teamQueries';

const answers = createOnceRunner('team_invitations');

export type InvitationAnswer = 'accept' | 'decline';
type Outcome = Exclude<TeamInvitation['state'], 'pending'>;

/**
 * Accepts or declines an invitation, and tells what has become of it: its owner may have withdrawn it at the same
 * moment, and an answer whose reply was lost counts all the same.
 */
export const answerInvitation = (
  client: TeamClient,
  { id, workspace_id }: TeamInvitation,
  answer: InvitationAnswer,
): Promise<Outcome> =>
  answers.change(id, {
    send: async (): Promise<Outcome> => {
      await client.request('post', `/team/invitations/${id}/${answer}`, z.unknown());
      return answer === 'accept' ? 'accepted' : 'declined';
    },
    findDone: async () => {
      const invitation = (await loadTeamInvitations(client)).find((each) => each.id === id);
      if (invitation) return invitation.state === 'pending' ? undefined : invitation.state;
      if (answer === 'decline') return 'declined';
      const teams = await loadTeamWorkspaces(client);
      return teams.some((team) => team.id === workspace_id) ? 'accepted' : 'revoked';
    },
  });
