/*
 * Shows an editor the communities he was given, the way to the team's history and a button to
 * leave. The lists and their status come ready from the parent; only leaving is handled here. A
 * press hands `leaving` to `question`, which is built on the same `task` whose `busy` and `error`
 * the button and the hint below it show.
 */
import Clock from 'lucide-react-native/icons/clock';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { verifyWrite } from '@/core/api/writeOutcome';
import { quoteName } from '@/core/community/communityNames';
import { type TeamCommunity, TeamOkReply, type TeamWorkspace } from '@/records/team';
import type { TeamClient } from '@/team/data/teamClient';
import { loadTeamWorkspaces } from '@/team/data/teamQueries';
import { useTeamTask } from '@/team/data/useTeamTask';
import type { TeamConfirmAction } from '@/team/kit/TeamConfirmation';
import { TeamHint } from '@/team/kit/TeamHint';
import { TeamRowDetail } from '@/team/kit/TeamRowDetail';
import { TeamSection } from '@/team/kit/TeamSection';
import { teamConnectionLabel } from '@/team/kit/teamConnection';
import { teamStyles } from '@/team/kit/teamStyles';
import { useTeamQuestion } from '@/team/kit/useTeamQuestion';
import { AppButton } from '@/ui/kit/AppButton';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppRow } from '@/ui/kit/AppRow';
import { HubRow } from '@/ui/settings/HubRow';

type Props = {
  workspace: TeamWorkspace;
  client: TeamClient;
  communities: TeamCommunity[];
  /**
   * This and `communitiesStatus` are finished elements: loading, errors and an empty list are
   * shown by the parent's nodes, not by this component.
   */
  communitiesAction: ReactNode;
  communitiesStatus: ReactNode;
  onOpenHistory: () => void;
  /**
   * Called only once leaving is confirmed by the reply or by the check.
   */
  onLeft: () => void;
};

/** What an editor sees of a team: the communities that are open to him, and the way out. */
export function EditorHub({
  workspace: { id, name },
  client,
  communities,
  communitiesAction,
  communitiesStatus,
  onOpenHistory,
  onLeft,
}: Props) {
  // One task serves the question and the button, so the button is disabled while the task is busy.
  const task = useTeamTask(client);
  const question = useTeamQuestion(task);

  // Built anew on each render, so its texts carry the current name of the team.
  const leaving: TeamConfirmAction = {
    title: `Выйти из команды ${quoteName(name)}?`,
    message:
      'Группы команды станут вам недоступны. Ваши записи останутся в Гараже группы и выйдут по расписанию. Вернуться можно только по новому приглашению.',
    confirmLabel: 'Выйти',
    destructive: true,
    failure: `Вы не вышли из команды ${quoteName(name)}`,
    async run() {
      // If the reply doesn't settle it, membership is read from the account's own list of teams.
      await verifyWrite(
        client.request('post', `/team/workspaces/${id}/leave`, TeamOkReply),
        async () => {
          // After leaving team 4, a list with 2 and 9 gives `false` and counts as success; a list
          // that still has 4 gives `undefined`, meaning that the change wasn't found.
          const isMember = (await loadTeamWorkspaces(client)).some((team) => team.id === id);
          // `as const` keeps the type at the literal `true`; without it, it would widen to
          // `boolean`.
          return isMember ? undefined : { ok: true as const };
        },
      );
      // Stays behind the `await`: if the request and its check fail, the error leaves `run` first
      // and the team remains open.
      onLeft();
    },
  };

  return (
    <>
      <AppGroup>
        <AppRow title="Ваша роль" right={<TeamRowDetail label="Редактор" />} />
      </AppGroup>
      <TeamSection title="Сообщества" action={communitiesAction}>
        {communitiesStatus}
        {communities.map((community) => (
          <AppRow
            key={community.id}
            title={community.name}
            titleLines={2}
            subtitle={teamConnectionLabel(community, false)}
          />
        ))}
      </TeamSection>
      <AppGroup>
        <HubRow icon={Clock} title="История командной работы" onPress={onOpenHistory} />
      </AppGroup>
      <View style={teamStyles.action}>
        <AppButton
          title="Выйти из команды"
          variant="danger"
          disabled={task.busy}
          onPress={() => question.ask(leaving)}
        />
        {task.error && <TeamHint error>{task.error}</TeamHint>}
      </View>
      {question.confirmation}
    </>
  );
}
