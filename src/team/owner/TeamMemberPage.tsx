import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { toggleItem } from '@/core/toggleItem';
import type { TeamCommunity, TeamMember } from '@/records/team';
import { useTeamTask } from '@/team/data/useTeamTask';
import { TeamHint } from '@/team/kit/TeamHint';
import { TeamRowDetail } from '@/team/kit/TeamRowDetail';
import { TeamSection } from '@/team/kit/TeamSection';
import { teamStyles } from '@/team/kit/teamStyles';
import { useTeamQuestion } from '@/team/kit/useTeamQuestion';
import { AppButton } from '@/ui/kit/AppButton';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppRow } from '@/ui/kit/AppRow';
import { CheckRow } from '@/ui/kit/CheckRow';
import { Spacing } from '@/ui/tokens';
import { getMemberName, getOwnName, type OwnedTeam } from './ownedTeam';
import { closeForEditor, removeEditor } from './teamChanges';

type Props = {
  team: OwnedTeam;
  member: TeamMember;
  /** Undefined until they are loaded. */
  communities: readonly TeamCommunity[] | undefined;
  /** Shown until then: that they load, or why they don't. */
  communitiesStatus: ReactNode;
  /** Loads the members and the communities again. */
  refresh: () => Promise<unknown>;
};

export function TeamMemberPage(props: Props) {
  const { member } = props;
  const ownName = getOwnName(member);
  return (
    <>
      <AppGroup>
        {member.email && <AppRow title="Почта" subtitle={member.email} subtitleLines={0} />}
        {ownName && <AppRow title="Имя" subtitle={ownName} subtitleLines={0} />}
        <AppRow title="Роль" right={<TeamRowDetail label="Редактор" />} />
      </AppGroup>
      {/* Starts again from the new access when that has changed, also on another device. */}
      <TeamMemberEditor key={`${member.id} ${member.access_version}`} {...props} />
    </>
  );
}

/** Narrows an editor's access, or ends it. */
function TeamMemberEditor({ team, member, communities, communitiesStatus, refresh }: Props) {
  const task = useTeamTask(team.client);
  const [unticked, setUnticked] = useState<readonly string[]>([]);
  const { ask, confirmation } = useTeamQuestion(task);
  const name = getMemberName(member);
  const own = communities?.filter(({ id }) => member.community_ids.includes(id)) ?? [];
  const closed = own.filter(({ id }) => unticked.includes(id));

  const askToSave = () =>
    ask({
      title: `Закрыть часть групп: ${name}?`,
      message: `${name} больше не сможет работать с: ${closed.map((each) => each.name).join(', ')}. Записи, которые человек уже сделал, останутся в Гараже группы. Его запланированные посты выйдут по расписанию — удалите их в Гараже группы, если они не нужны. Пост, который уже уходит во ВКонтакте, остановить нельзя.`,
      confirmLabel: 'Сохранить',
      destructive: true,
      failure: `Доступ к группам не изменён: ${name}`,
      run: async () => {
        await closeForEditor(
          team,
          member,
          closed.map(({ id }) => id),
        );
        await refresh();
      },
    });
  const askToRemove = () =>
    ask({
      title: `Исключить из команды: ${name}?`,
      message: `${name} потеряет доступ ко всем группам команды. Записи, которые человек уже сделал, останутся в Гараже групп. Его запланированные посты выйдут по расписанию — удалите их в Гараже группы, если они не нужны. Пост, который уже уходит во ВКонтакте, остановить нельзя.`,
      confirmLabel: 'Исключить',
      destructive: true,
      failure: `Человек не исключён из команды: ${name}`,
      run: async () => {
        await removeEditor(team, member);
        await refresh();
      },
    });

  return (
    <>
      <TeamSection
        title="Доступ к сообществам"
        hint="Снимите отметку, чтобы закрыть группу. Добавить группу можно только новым приглашением."
      >
        {!communities && communitiesStatus}
        {own.map(({ id, name: label }) => (
          <CheckRow
            key={id}
            label={label}
            checked={!unticked.includes(id)}
            onToggle={() => setUnticked(toggleItem(unticked, id))}
            disabled={task.busy}
            showSeparator={false}
          />
        ))}
      </TeamSection>
      <View style={teamStyles.action}>
        <AppButton
          title="Сохранить доступ"
          loading={task.busy}
          disabled={task.busy || closed.length === 0 || closed.length === own.length}
          onPress={askToSave}
        />
      </View>
      <View style={[teamStyles.action, styles.apart]}>
        <AppButton
          title="Исключить из команды"
          variant="danger"
          loading={task.busy}
          disabled={task.busy}
          onPress={askToRemove}
        />
        <TeamHint>
          Человек потеряет доступ к группам команды. Его запланированные посты выйдут по расписанию.
        </TeamHint>
        {task.error && <TeamHint error>{task.error}</TeamHint>}
      </View>
      {confirmation}
    </>
  );
}

const styles = StyleSheet.create({ apart: { marginTop: Spacing.xl } });
