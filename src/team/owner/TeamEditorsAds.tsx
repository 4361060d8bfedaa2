import { useQueryClient } from '@tanstack/react-query';
import { changeCached } from '@/core/cache/refetchOutdated';
import type { TeamWorkspace } from '@/records/team';
import { teamWorkspacesKey, useTeamWorkspaces } from '@/team/data/teamQueries';
import { useTeamTask } from '@/team/data/useTeamTask';
import { TeamSection } from '@/team/kit/TeamSection';
import { useWantedValue } from '@/ui/form/useWantedValue';
import { AppToggle } from '@/ui/kit/AppToggle';
import type { OwnedTeam } from './ownedTeam';
import { allowEditorsAds } from './teamChanges';

type Props = {
  team: OwnedTeam;
  workspace: TeamWorkspace;
  /** The owner's page is busy with something else. */
  busy: boolean;
};

/** Lets editors work on advertising posts. */
export function TeamEditorsAds({ team, workspace: { id, editors_ads }, busy }: Props) {
  const cache = useQueryClient();
  const task = useTeamTask(team.client);
  const queryKey = teamWorkspacesKey(team.client.lifetime.account.id);
  // Only watches the list, which the page around it loads: `workspace` follows it a moment later.
  const { data } = useTeamWorkspaces(team.client, false);
  const { value, ask } = useWantedValue({
    id: `team ads ${id}`,
    stored: data?.find((each) => each.id === id)?.editors_ads ?? editors_ads,
    queryKey,
  });

  async function save(wanted: boolean) {
    const changed = await allowEditorsAds(team, wanted);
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
