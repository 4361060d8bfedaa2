/*
 * Shows a team's event log as a section with a refresh button. A query loads the events through
 * the team client, `auditRow` turns each into two texts, and a small row component lays them out.
 * Loading, failure and an empty log have their own hints above the rows.
 */
import { useQuery } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import { listOf } from '@/core/api/validateReply';
import { TeamAuditEventSchema } from '@/records/team';
import type { TeamClient } from '@/team/data/teamClient';
import { teamError } from '@/team/data/teamErrors';
import { teamScopeKey } from '@/team/data/teamKeys';
import { liveOptions } from '@/team/data/teamQueries';
import { formatTeamDate } from '@/team/kit/formatTeamDate';
import { TeamHint } from '@/team/kit/TeamHint';
import { TeamSection } from '@/team/kit/TeamSection';
import { AppText } from '@/ui/kit/AppText';
import { CardRefreshAction } from '@/ui/settings/CardRefreshAction';
import { Spacing } from '@/ui/tokens';
import { auditRow } from './auditRow';

/** Who did what in a team: its newest hundred events. */
export function TeamAudit({ workspaceId, client }: { workspaceId: string; client: TeamClient }) {
  // The key begins with the team prefix and the account, so the reload that follows a write
  // through the client also invalidates this history.
  const { data, error, isPending, isFetching, refetch } = useQuery({
    queryKey: [...teamScopeKey(client.lifetime.account.id, workspaceId), 'audit'],
    // Going through the client validates the reply and reports lost access to the page's
    // listeners; a plain `api` call would do neither.
    queryFn: () =>
      client.request(
        'get',
        `/team/workspaces/${workspaceId}/audit?limit=100`,
        listOf(TeamAuditEventSchema),
      ),
    ...liveOptions,
  });
  // The parts don't exclude each other: when a refresh fails, the query keeps the events it had,
  // so the failure appears above them.
  return (
    <TeamSection
      title="События"
      action={
        <CardRefreshAction
          label="Обновить историю"
          loading={isFetching}
          onPress={() => void refetch()}
        />
      }
    >
      {isPending && <TeamHint>Загружаем историю…</TeamHint>}
      {error && <TeamHint error>{teamError(error)}</TeamHint>}
      {data?.length === 0 && <TeamHint>Пока ничего не происходило.</TeamHint>}
      {data?.map((event) => {
        const { title, subtitle } = auditRow(event);
        return (
          <TeamAuditEvent
            key={event.id}
            title={title}
            subtitle={`${formatTeamDate(event.created_at)} · ${subtitle}`}
          />
        );
      })}
    </TeamSection>
  );
}

function TeamAuditEvent({ title, subtitle }: { title: string; subtitle: string }) {
  return (
    <View style={styles.event}>
      <AppText variant="row">{title}</AppText>
      <AppText variant="note" tone="sub" style={styles.details}>
        {subtitle}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  event: { paddingHorizontal: Spacing.lg, paddingVertical: Spacing.md, gap: Spacing.xs },
  details: { lineHeight: 16 },
});
