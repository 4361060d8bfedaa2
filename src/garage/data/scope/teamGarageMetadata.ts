import { queryOptions } from '@tanstack/react-query';
import { TeamStateSchema, type TeamWorkspace } from '@/records/team';
import type { TeamClient } from '@/team/data/teamClient';
import { isTeamContextDenied, teamErrorCode, teamHttpStatus } from '@/team/data/teamErrors';
import { teamScopeKey } from '@/team/data/teamKeys';
import { liveOptions, loadTeamCommunities, loadTeamWorkspaces } from '@/team/data/teamQueries';
import {
  authorizeSharedGarageScope,
  beginSharedGarageVerification,
} from '../team/sharedGarageAccess';
import { garageScopeGroups, type TeamGarageCommunity } from './garageScopeGroups';

/** The garages of teams that the account can reach now. */
export type TeamGarageMetadata = {
  /** Whether the service offers teams to this account. */
  enabled: boolean;
  workspaces: TeamWorkspace[];
  communities: TeamGarageCommunity[];
};

const NO_TEAMS: TeamGarageMetadata = { enabled: false, workspaces: [], communities: [] };

/** Also lifts the revocation of every garage that the service lists again. */
async function fetchTeamGarageMetadata(client: TeamClient): Promise<TeamGarageMetadata> {
  // Begun before the first request: what is refused meanwhile is newer than the list.
  const verification = beginSharedGarageVerification(client.lifetime.account);
  const isEnabled = await client.request('get', '/team/state', TeamStateSchema).then(
    ({ enabled }) => enabled,
    (error) => {
      if (teamErrorCode(error) !== 'feature_disabled' || teamHttpStatus(error) === 401) throw error;
      return false;
    },
  );
  if (!isEnabled) return NO_TEAMS;

  const workspaces = await loadTeamWorkspaces(client);
  const communities = await Promise.all(
    workspaces.map(async (workspace) => {
      try {
        const shared = await loadTeamCommunities(client, workspace.id);
        return shared.map((community) => ({ ...community, workspace }));
      } catch (error) {
        // The access to this team has ended since the list of teams was sent.
        if (isTeamContextDenied(error) && teamHttpStatus(error) !== 401) return [];
        throw error;
      }
    }),
  );
  const metadata = { enabled: true, workspaces, communities: communities.flat() };
  for (const { id } of garageScopeGroups([], metadata.communities)) {
    authorizeSharedGarageScope(id, verification);
  }
  return metadata;
}

export const teamGarageMetadataQuery = (client: TeamClient) =>
  queryOptions({
    ...liveOptions,
    queryKey: [...teamScopeKey(client.lifetime.account.id), 'garage-metadata'],
    queryFn: () => fetchTeamGarageMetadata(client),
  });
