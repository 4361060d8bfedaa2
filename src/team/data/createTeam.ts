import { createOnceRunner } from '@/core/api/createOnceRunner';
import { TeamWorkspaceSchema } from '@/records/team';
import type { TeamClient } from './teamClient';
import { loadTeamWorkspaces } from './teamQueries';

const teams = createOnceRunner('new_teams');

/**
 * Creates a team, or returns the one that an earlier try has created although its reply was lost. That one can have
 * another name, and a team can't be renamed.
 */
export const createTeam = (client: TeamClient, name: string) =>
  teams.create('team', {
    send: () => client.request('post', '/team/workspaces', TeamWorkspaceSchema, { name }),
    load: () => loadTeamWorkspaces(client),
    body: name,
    isCreatedFrom: (team, sent) => team.role === 'owner' && team.name === sent,
  });
