import type { UseQueryResult } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useShowSettings } from '@/navigation/useShowSettings';
import type { TeamAvailableCommunity } from '@/records/team';
import { teamError } from '@/team/data/teamErrors';
import type { TeamTask } from '@/team/data/useTeamTask';
import { TeamHint } from '@/team/kit/TeamHint';
import { TeamSection } from '@/team/kit/TeamSection';
import { TeamTextAction } from '@/team/kit/TeamTextAction';
import { teamStyles } from '@/team/kit/teamStyles';
import { AppButton } from '@/ui/kit/AppButton';
import { CheckRow } from '@/ui/kit/CheckRow';
import type { useConnectCommunities } from './useConnectCommunities';

type Props = {
  /** The team's communities. */
  rows: ReactNode;
  communitiesAction: ReactNode;
  communitiesStatus: ReactNode;
  available: UseQueryResult<TeamAvailableCommunity[]>;
  connecting: ReturnType<typeof useConnectCommunities>;
  task: TeamTask;
};

export function TeamCommunitiesPage({
  rows,
  communitiesAction,
  communitiesStatus,
  available,
  connecting,
  task,
}: Props) {
  const { selectable, selected, errors, isConnecting, toggle, connect } = connecting;
  const showSettings = useShowSettings();
  return (
    <>
      <TeamSection title="Подключённые" action={communitiesAction}>
        {communitiesStatus}
      </TeamSection>
      {rows}
      <TeamHint style={teamStyles.hint}>
        Посты команды выходят через ваш доступ к ВКонтакте. Если он пропадёт, нажмите «⋯» рядом с
        группой.
      </TeamHint>
      <TeamSection
        title="Подключить сообщества"
        hint="Отметьте группы, которые будете вести вместе."
      >
        {available.isPending && <TeamHint>Загружаем ваши сообщества…</TeamHint>}
        {available.error && <TeamHint error>{teamError(available.error)}</TeamHint>}
        {available.error && (
          <TeamTextAction title="Повторить" onPress={() => void available.refetch()} />
        )}
        {selectable.map(({ vk_group_id, name }) => (
          <CheckRow
            key={vk_group_id}
            label={name}
            checked={selected.some((each) => each.vk_group_id === vk_group_id)}
            onToggle={() => toggle(vk_group_id)}
            disabled={task.busy}
            showSeparator={false}
          />
        ))}
        {available.isSuccess && selectable.length === 0 && (
          <TeamHint>
            Все ваши сообщества уже в команде. Нужной группы нет — добавьте её в Настройки →
            Сообщества VK.
          </TeamHint>
        )}
        {available.isSuccess && selectable.length === 0 && (
          <TeamTextAction
            title="Открыть сообщества VK"
            onPress={() => showSettings('settings', { focus: 'communities' })}
          />
        )}
      </TeamSection>
      <View style={teamStyles.action}>
        <AppButton
          title={`Подключить выбранные (${selected.length})`}
          loading={isConnecting}
          disabled={task.busy || selected.length === 0}
          onPress={() => void connect()}
        />
        {errors.map(({ vkGroupId, message }) => (
          <TeamHint key={vkGroupId} error>
            {message}
          </TeamHint>
        ))}
        {task.error && <TeamHint error>{task.error}</TeamHint>}
      </View>
    </>
  );
}
