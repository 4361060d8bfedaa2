/*
 * Shows one community of the team and leads its owner through restoring its VK access. The
 * connection's status picks the way: a missing login starts the VK login, other troubles open a
 * question whose confirmation asks the service to restore the connection. Both ways end by loading
 * the team's communities again, and the new status arrives through `group`.
 */
import { useEffect, useEffectEvent } from 'react';
import { View } from 'react-native';
import { useVkLogin } from '@/connect/login/useVkLogin';
import { VkLoginStatusBlock } from '@/connect/login/VkLoginStatusBlock';
import { quoteName } from '@/core/community/communityNames';
import type { TeamCommunity } from '@/records/team';
import { useTeamTask } from '@/team/data/useTeamTask';
import { TeamHint } from '@/team/kit/TeamHint';
import { canRestoreTeamConnection } from '@/team/kit/teamConnection';
import { teamStyles } from '@/team/kit/teamStyles';
import { useTeamQuestion } from '@/team/kit/useTeamQuestion';
import { AppGroup } from '@/ui/kit/AppGroup';
import type { OwnedTeam } from './ownedTeam';
import { TeamCommunityRow } from './TeamCommunityRow';
import { restoreConnection } from './teamChanges';

type Props = {
  team: OwnedTeam;
  group: TeamCommunity;
  busy: boolean;
  onDisconnect: () => void;
  /** Loads the team's communities again. */
  refresh: () => Promise<unknown>;
};

/** A community of the team, and what its owner can do when its VK access is broken. */
export function TeamVkRecovery({ team, group, busy, onDisconnect, refresh }: Props) {
  // Belongs to this community alone, so restoring one doesn't lock the rows of the others. The
  // page's own work comes in as `busy`.
  const task = useTeamTask(team.client);
  const login = useVkLogin();
  const { ask, isAsking, confirmation } = useTeamQuestion(task);
  const { phase } = login;

  // An effect event, so it uses the current `refresh` and `login` although the effect below
  // depends on the phase alone.
  const finishLogin = useEffectEvent(() =>
    task.run(async () => {
      // The list is loaded before the login is reset, so the phase stays 'done' until the new
      // status has been asked for.
      await refresh();
      login.reset();
    }),
  );
  // Runs when the phase changes, so further renders during 'done' don't start the refresh again.
  useEffect(() => {
    if (phase === 'done') void finishLogin();
  }, [phase]);

  function reconnect() {
    // A login needs no confirmation here and returns at once; its end is picked up by the effect
    // above.
    if (group.connection_status === 'login_required') return login.start();
    // Changes only the wording. With or without a missing role, the confirmed action is the same
    // request.
    const needsRole = group.connection_status === 'permissions_required';
    ask({
      title: `Восстановить доступ к ${quoteName(group.name)}?`,
      message: needsRole
        ? 'Сначала верните себе роль редактора или администратора этой группы во ВКонтакте, потом нажмите «Проверить». Проверьте запланированные посты в Гараже группы.'
        : 'Команда будет публиковать через ваш текущий аккаунт ВКонтакте. Проверьте запланированные посты в Гараже группы.',
      confirmLabel: needsRole ? 'Проверить' : 'Восстановить',
      failure: `Доступ к ${quoteName(group.name)} не восстановлен`,
      run: async () => {
        await restoreConnection(team, group);
        await refresh();
      },
    });
  }

  // An error is held back while the question is open and appears under the row after it closes.
  const hasError = task.error && !isAsking;
  // Only the phases between 'idle' and 'done' have something to show. The block also goes when the
  // reloaded group no longer needs restoring, whatever the phase.
  const hasLogin = canRestoreTeamConnection(group) && phase !== 'idle' && phase !== 'done';
  return (
    <>
      <AppGroup>
        <TeamCommunityRow
          group={group}
          busy={busy || task.busy || phase === 'opening' || phase === 'waiting'}
          onReconnect={reconnect}
          onDisconnect={onDisconnect}
        />
      </AppGroup>
      {(hasError || hasLogin) && (
        <View style={teamStyles.action}>
          {hasError && <TeamHint error>{task.error}</TeamHint>}
          {hasLogin && (
            <VkLoginStatusBlock
              state={login}
              groupsWithoutRights={[]}
              onCheck={login.check}
              onCancel={login.cancel}
              onNotMe={login.notMe}
            />
          )}
        </View>
      )}
      {confirmation}
    </>
  );
}
