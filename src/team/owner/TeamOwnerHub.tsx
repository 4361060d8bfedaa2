import Clock from 'lucide-react-native/icons/clock';
import Users from 'lucide-react-native/icons/users';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { TeamCommunity, TeamWorkspace } from '@/records/team';
import type { TeamTask } from '@/team/data/useTeamTask';
import { TeamHint } from '@/team/kit/TeamHint';
import { TeamSection } from '@/team/kit/TeamSection';
import type { TeamWorkspacePage } from '@/team/kit/TeamWorkspacePage';
import { canRestoreTeamConnection } from '@/team/kit/teamConnection';
import { teamStyles } from '@/team/kit/teamStyles';
import { pluralize } from '@/ui/format/formatNumber';
import { AppButton } from '@/ui/kit/AppButton';
import { HubRow } from '@/ui/settings/HubRow';
import type { OwnedTeam } from './ownedTeam';
import { TeamEditorsAds } from './TeamEditorsAds';

type Props = {
  team: OwnedTeam;
  workspace: TeamWorkspace;
  communities: readonly TeamCommunity[];
  communitiesPending: boolean;
  membersSection: ReactNode;
  task: TeamTask;
  onOpen: (page: TeamWorkspacePage) => void;
  onClose: () => void;
};

/** The start page of a team for its owner. */
export function TeamOwnerHub({
  team,
  workspace,
  communities,
  communitiesPending,
  membersSection,
  task,
  onOpen,
  onClose,
}: Props) {
  const troubled = communities.filter(canRestoreTeamConnection).length;
  const count =
    communities.length === 0
      ? 'Пока ни одного — подключите'
      : pluralize(communities.length, 'сообщество', 'сообщества', 'сообществ');
  const trouble = troubled > 0 ? ` · проблема с доступом ВК: ${troubled}` : '';
  return (
    <>
      {membersSection}
      <TeamSection title="Работа команды">
        <HubRow
          icon={Users}
          title="Сообщества команды"
          subtitle={communitiesPending ? 'Загружаем…' : count + trouble}
          badge={troubled}
          badgeTone="error"
          onPress={() => onOpen({ kind: 'communities' })}
        />
        <HubRow
          icon={Clock}
          title="История командной работы"
          onPress={() => onOpen({ kind: 'history' })}
        />
      </TeamSection>
      <TeamEditorsAds team={team} workspace={workspace} busy={task.busy} />
      <TeamHint style={teamStyles.hint}>
        Записи команды — в Гараже: выберите группу в шапке. Здесь — люди, сообщества и история.
      </TeamHint>
      <View style={teamStyles.action}>
        {task.error && <TeamHint error>{task.error}</TeamHint>}
        <AppButton
          title="Закрыть команду"
          variant="danger"
          disabled={task.busy}
          onPress={onClose}
        />
      </View>
    </>
  );
}
