import { useQueryClient } from '@tanstack/react-query';
import type { TeamWorkspace } from '@/records/team';
import { teamScopeKey } from '@/team/data/teamKeys';
import { useTeamTask } from '@/team/data/useTeamTask';
import { TeamHint } from '@/team/kit/TeamHint';
import { TeamSection } from '@/team/kit/TeamSection';
import { AppToggle } from '@/ui/kit/AppToggle';
import type { OwnedTeam } from './ownedTeam';
import { allowEditorsAds } from './teamChanges';

type Props = {
  team: OwnedTeam;
  workspace: TeamWorkspace;
  /** The owner's page is busy with something else. */
  busy: boolean;
  refresh: () => Promise<unknown>;
};

/** Lets editors work on advertising posts. The switch moves once the service has confirmed it. */
export function TeamEditorsAds({ team, workspace, busy, refresh }: Props) {
  const cache = useQueryClient();
  const { client } = team;
  const task = useTeamTask(client);
  const isOn = workspace.editors_ads;

  const allow = (allowed: boolean) =>
    task.run(async () => {
      const changed = await allowEditorsAds(team, allowed);
      client.lifetime.assert();
      const queryKey = [...teamScopeKey(client.lifetime.account.id), 'workspaces'];
      cache.setQueryData<TeamWorkspace[]>(queryKey, (teams) =>
        teams?.map((each) => (each.id === changed.id ? changed : each)),
      );
      void cache.invalidateQueries({ queryKey, exact: true }, { cancelRefetch: false });
      await refresh();
    });

  return (
    <TeamSection
      title="Рекламные записи"
      hint={isOn ? 'Маркировка идёт через ваше подключение к ОРД' : undefined}
    >
      <AppToggle
        title="Редакторы могут вести рекламные записи"
        subtitle="Если выключено, рекламные записи редакторы видят, но не правят"
        value={isOn}
        disabled={busy || task.busy}
        onValueChange={(allowed) => void allow(allowed)}
      />
      {task.error && <TeamHint error>{task.error}</TeamHint>}
    </TeamSection>
  );
}
