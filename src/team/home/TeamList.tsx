/*
 * Renders the start page from the queries in home: a hint while the state loads, a retry after an
 * error, a notice when teams are turned off, and otherwise the inbox, the list and perhaps the
 * form. Leading an editor onward and creating a team share one task, so either disables the rows
 * and both report failures in the same section. The inbox reports whether an invitation waits,
 * which helps to decide if the form is shown.
 */
import { useState } from 'react';
import type { TeamWorkspace } from '@/records/team';
import type { TeamClient } from '@/team/data/teamClient';
import { teamError } from '@/team/data/teamErrors';
import { useTeamTask } from '@/team/data/useTeamTask';
import { TeamInbox } from '@/team/inbox/TeamInbox';
import { TeamHint } from '@/team/kit/TeamHint';
import { TeamSection } from '@/team/kit/TeamSection';
import { TeamShell } from '@/team/kit/TeamShell';
import { TeamTextAction } from '@/team/kit/TeamTextAction';
import { teamStyles } from '@/team/kit/teamStyles';
import { AppRow } from '@/ui/kit/AppRow';
import { CardRefreshAction } from '@/ui/settings/CardRefreshAction';
import { NewTeam } from './NewTeam';
import type { useOpenTeam } from './useOpenTeam';

type Props = {
  client: TeamClient;
  /**
   * The hook's result comes from the caller, so openTeam here changes the caller's state and not a
   * copy of it.
   */
  home: ReturnType<typeof useOpenTeam>;
  /** Shows the form for a new team to those too who only edit for others. */
  isFormOpened: boolean;
  /**
   * The page keeps no state for this: the form appears once the caller passes isFormOpened as
   * true.
   */
  onOpenForm: () => void;
  onBack: () => void;
  onAccepted?: (workspaceId: string) => Promise<unknown>;
};

/** The start page of the teams: invitations, the account's teams, a new one. */
export function TeamList({ client, home, isFormOpened, onOpenForm, onBack, onAccepted }: Props) {
  const { state, teams, refresh, openTeam } = home;
  const task = useTeamTask(client);
  // Kept apart from task, so a refresh neither disables the rows nor spins the button of the form.
  const refreshing = useTeamTask(client);
  const [hasInvitation, setHasInvitation] = useState(false);

  // Undefined while the state loads, which counts as not on. The notice about turned-off teams
  // compares with false instead, so it doesn't flash during loading.
  const isOn = state.data?.enabled === true;
  // Needs a list that loaded without error. With one team as editor it is true, and a link
  // replaces the form; with no teams and no invitation it is false, so a newcomer sees the form at
  // once.
  const isEditorOnly =
    teams.data !== undefined &&
    !teams.error &&
    !teams.data.some(({ role }) => role === 'owner') &&
    (hasInvitation || teams.data.length > 0);
  const isFormShown = isFormOpened || !isEditorOnly;

  // An editor is handed to onAccepted if there is one, as a task because that can take time and
  // fail. Everyone else, and an editor without that callback, gets the team opened here.
  function open(team: TeamWorkspace) {
    if (onAccepted && team.role === 'editor') void task.run(() => onAccepted(team.id));
    else openTeam(team);
  }

  return (
    <TeamShell title="Команда" topic="team" onBack={onBack}>
      {home.hasLostAccess && (
        <TeamHint error style={teamStyles.hint}>
          Ваш доступ к команде изменился, поэтому мы вернули вас к списку. Несохранённые правки
          сброшены — откройте команду заново.
        </TeamHint>
      )}
      {state.data?.enabled && (
        <TeamInbox
          client={client}
          state={state.data}
          onPendingChange={setHasInvitation}
          onAccepted={onAccepted}
        />
      )}
      {isOn && (
        <TeamSection
          title="Ваши команды"
          action={
            <CardRefreshAction
              label="Обновить команды"
              loading={refreshing.busy}
              disabled={task.busy}
              onPress={() => void refreshing.run(refresh)}
            />
          }
        >
          {teams.isPending && <TeamHint>Загружаем команды…</TeamHint>}
          {teams.error && <TeamHint error>{teamError(teams.error)}</TeamHint>}
          {!teams.error && teams.data?.length === 0 && (
            <TeamHint>Команд пока нет. Создайте свою или примите приглашение.</TeamHint>
          )}
          {!teams.error &&
            teams.data?.map((team) => (
              <AppRow
                key={team.id}
                title={team.name}
                titleLines={2}
                subtitle={describeRole(team, onAccepted !== undefined)}
                hasChevron
                disabled={task.busy}
                onPress={() => open(team)}
              />
            ))}
        </TeamSection>
      )}
      {task.error && (
        <TeamSection title="Не получилось">
          <TeamHint error>{task.error}</TeamHint>
        </TeamSection>
      )}
      {state.isPending && <TeamHint style={teamStyles.hint}>Проверяем доступ…</TeamHint>}
      {state.error && (
        <TeamSection title="Не загрузилось">
          <TeamHint error>{teamError(state.error)}</TeamHint>
          <TeamTextAction title="Повторить" onPress={() => void state.refetch()} />
        </TeamSection>
      )}
      {state.data?.enabled === false && (
        <TeamSection title="Команды пока выключены">
          <TeamHint>Совместная работа ещё не включена. Всё личное работает как обычно.</TeamHint>
        </TeamSection>
      )}
      {isOn && isFormShown && (
        <NewTeam
          client={client}
          task={task}
          onCreated={async (team) => {
            // Must come before openTeam: useOpenTeam closes an open team that a settled list
            // doesn't contain, and the old list lacks the new one.
            await teams.refetch();
            openTeam(team);
          }}
        />
      )}
      <TeamHint style={teamStyles.hint}>
        Записи команды — в Гараже: выберите группу в шапке. Ваши личные записи и настройки коллеги
        не видят.
      </TeamHint>
      {isOn && !isFormShown && <TeamTextAction title="Создать свою команду" onPress={onOpenForm} />}
    </TeamShell>
  );
}

/**
 * The flag repeats the condition in open, so the row promises the way to the Garage only where a
 * press leads there. A role that is neither owner nor editor reads as a plain member.
 */
function describeRole({ role }: TeamWorkspace, leadsToGarage: boolean): string {
  if (role === 'owner') return 'Вы владелец';
  if (role !== 'editor') return 'Вы участник';
  return leadsToGarage ? 'Вы редактор · Открыть Гараж' : 'Вы редактор';
}
