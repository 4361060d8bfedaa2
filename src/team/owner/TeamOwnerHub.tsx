/*
 * Lays out the owner's start page: the members, the ways to the communities and the history, the
 * switch for advertising posts, and closing the team. Page changes and closing are handed to the
 * caller through callbacks; the switch alone saves from here. Its new value goes from the toggle
 * through `ask` to `save`, which sends it and then puts the service's reply into the cached list
 * of teams. The switch reads its stored value from that same list, so the reply comes back to it
 * without a reload.
 */
import { type UseQueryResult, useQueryClient } from '@tanstack/react-query';
import Clock from 'lucide-react-native/icons/clock';
import Users from 'lucide-react-native/icons/users';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { changeCached } from '@/core/cache/refetchOutdated';
import type { TeamCommunity, TeamWorkspace } from '@/records/team';
import { teamError } from '@/team/data/teamErrors';
import { teamWorkspacesKey, useTeamWorkspaces } from '@/team/data/teamQueries';
import { type TeamTask, useTeamTask } from '@/team/data/useTeamTask';
import { TeamHint } from '@/team/kit/TeamHint';
import { TeamSection } from '@/team/kit/TeamSection';
import type { TeamWorkspacePage } from '@/team/kit/TeamWorkspacePage';
import { canRestoreTeamConnection } from '@/team/kit/teamConnection';
import { teamStyles } from '@/team/kit/teamStyles';
import { useWantedValue } from '@/ui/form/useWantedValue';
import { pluralize } from '@/ui/format/formatNumber';
import { AppButton } from '@/ui/kit/AppButton';
import { AppToggle } from '@/ui/kit/AppToggle';
import { HubRow } from '@/ui/settings/HubRow';
import type { OwnedTeam } from './ownedTeam';
import { allowEditorsAds } from './teamChanges';

type Props = {
  team: OwnedTeam;
  workspace: TeamWorkspace;
  communities: UseQueryResult<TeamCommunity[]>;
  /**
   * Built by the caller, which owns the queries and the questions behind it, so this page only
   * decides where it stands.
   */
  membersSection: ReactNode;
  /**
   * The task of the whole page. Its error appears above the closing button, and while it is busy
   * both that button and the advertising switch are locked.
   */
  task: TeamTask;
  onOpen: (page: TeamWorkspacePage) => void;
  onClose: () => void;
};

/** The start page of a team for its owner. */
export function TeamOwnerHub({
  team,
  workspace,
  communities,
  membersSection,
  task,
  onOpen,
  onClose,
}: Props) {
  // Zero while the communities are still loading, so the badge doesn't announce trouble before
  // anything is known.
  const troubled = communities.data?.filter(canRestoreTeamConnection).length ?? 0;
  return (
    <>
      {membersSection}
      <TeamSection title="Работа команды">
        <HubRow
          icon={Users}
          title="Сообщества команды"
          subtitle={describeCommunities(communities, troubled)}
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

type TeamEditorsAdsProps = {
  team: OwnedTeam;
  workspace: TeamWorkspace;
  /** The owner's page is busy with something else. */
  busy: boolean;
};

/** Lets editors work on advertising posts. */
function TeamEditorsAds({ team, workspace: { id, editors_ads }, busy }: TeamEditorsAdsProps) {
  const cache = useQueryClient();
  // Separate from the page's task, which arrives here only as `busy`. The toggle is locked while
  // either of the two runs.
  const task = useTeamTask(team.client);
  // The same key serves for the wanted value, the write into the cache and the invalidation. With
  // a different key in one of them, the switch would watch one list while the reply went into
  // another.
  const queryKey = teamWorkspacesKey(team.client.lifetime.account.id);
  // Only watches the list, which the page around it loads: `workspace` follows it a moment later.
  const { data } = useTeamWorkspaces(team.client, false);
  // The list comes first, because a save writes there. `workspace` fills in while the list is
  // absent or lacks this team. `??` matters: a stored `false` is an answer and must not fall
  // through to an older `true`.
  const { value, ask } = useWantedValue({
    id: `team ads ${id}`,
    stored: data?.find((each) => each.id === id)?.editors_ads ?? editors_ads,
    queryKey,
  });

  // The order counts: the request, then its reply into the cache, then the invalidation. When the
  // request fails, the lines after it don't run and the cached list keeps its old value.
  async function save(wanted: boolean) {
    const changed = await allowEditorsAds(team, wanted);
    // Replaces this team alone with what the service returned; the other teams keep their objects.
    changeCached<TeamWorkspace[]>(cache, queryKey, (teams) =>
      teams.map((each) => (each.id === id ? changed : each)),
    );
    // A list asked for before the change may arrive after it.
    void cache.invalidateQueries({ queryKey });
  }

  return (
    <TeamSection
      title="Рекламные записи"
      hint={value ? 'Маркировка идёт через ваше подключение к ОРД' : undefined}
    >
      <AppToggle
        title="Редакторы могут вести рекламные записи"
        subtitle="Если выключено, рекламные записи редакторы видят, но не правят"
        value={value}
        disabled={busy || task.busy}
        onValueChange={(pressed) =>
          void task.run(() => ask(pressed, save, 'Права редакторов на рекламу не изменены'))
        }
      />
    </TeamSection>
  );
}

/**
 * Data wins over an error: after a failed refetch the earlier count stays, and the error is told
 * only when there is nothing else to show. With three communities, one of them troubled, the count
 * is followed by "проблема с доступом ВК: 1"; with none troubled it stands alone.
 */
function describeCommunities({ data, error }: Props['communities'], troubled: number): string {
  if (!data) return error ? `Не загрузились. ${teamError(error)}` : 'Загружаем…';
  if (data.length === 0) return 'Пока ни одного — подключите';
  const count = pluralize(data.length, 'сообщество', 'сообщества', 'сообществ');
  return troubled > 0 ? `${count} · проблема с доступом ВК: ${troubled}` : count;
}
