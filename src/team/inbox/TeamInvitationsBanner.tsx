import { useQueryClient } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import { teamInvitationsQuery, useTeamState } from '@/team/data/teamQueries';
import { useTeamApi } from '@/team/data/useTeamApi';
import { useTeamPrivacy } from '@/team/data/useTeamPrivacy';
import { TeamInbox } from './TeamInbox';

/** Invitations to teams, for screens about something else: takes no room while there are none. */
export function TeamInvitationsBanner() {
  const client = useTeamApi();
  const cache = useQueryClient();
  const state = useTeamState(client, 'teamInvitations');
  const { hidden, validating } = useTeamPrivacy(async () => {
    const { data, isError } = await state.refetch();
    if (data?.enabled) await cache.fetchQuery(teamInvitationsQuery(client));
    return !isError;
  });

  if (!state.data?.enabled) return null;
  return (
    // Stays mounted, because the user leaves the app to read the code in his mail.
    <View
      aria-hidden={hidden}
      pointerEvents={hidden ? 'none' : 'auto'}
      style={hidden && (validating ? styles.checked : styles.hidden)}
    >
      <TeamInbox compact client={client} state={state.data} />
    </View>
  );
}

const styles = StyleSheet.create({
  // Keeps its room, or the screen would jump at each return to the app.
  checked: { opacity: 0 },
  hidden: { display: 'none' },
});
