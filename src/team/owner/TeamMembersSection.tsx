/*
 * Lists the people of a team for its owner: the owner, the active editors and the invitations that
 * still wait for an answer. It changes nothing itself: lists come in as query results, and a press
 * goes out through `onOpen` when a page is wanted or through `onRevoke` for an invitation. The two
 * queries load and fail separately, so the rows of one can stand beside the loading hint or the
 * error of the other.
 */
import type { UseQueryResult } from '@tanstack/react-query';
import Mail from 'lucide-react-native/icons/mail';
import User from 'lucide-react-native/icons/user';
import UserPlus from 'lucide-react-native/icons/user-plus';
import type { TeamCommunity, TeamInvitation, TeamMember } from '@/records/team';
import { teamError } from '@/team/data/teamErrors';
import { formatTeamDate } from '@/team/kit/formatTeamDate';
import { TeamHint } from '@/team/kit/TeamHint';
import { TeamRowDetail } from '@/team/kit/TeamRowDetail';
import { TeamSection } from '@/team/kit/TeamSection';
import type { TeamWorkspacePage } from '@/team/kit/TeamWorkspacePage';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppRow } from '@/ui/kit/AppRow';
import { useIsNarrow } from '@/ui/layout/useIsNarrow';
import { HubRow } from '@/ui/settings/HubRow';
import { getMemberName, getOwnName, isActiveEditor } from './ownedTeam';

type Props = {
  members: UseQueryResult<TeamMember[]>;
  invitations: UseQueryResult<TeamInvitation[]>;
  /** Undefined until they are loaded. */
  communities: readonly TeamCommunity[] | undefined;
  /** What has become of an invitation, when it isn't what the owner wanted. */
  notice: string | undefined;
  /**
   * Locks only the invitation rows, whose press leads to a change. Rows that merely open a page
   * stay pressable.
   */
  busy: boolean;
  onOpen: (page: TeamWorkspacePage) => void;
  onRevoke: (invitation: TeamInvitation) => void;
};

export function TeamMembersSection({
  members,
  invitations,
  communities,
  notice,
  busy,
  onOpen,
  onRevoke,
}: Props) {
  // Beside a word an address would break after a few letters.
  const isNarrow = useIsNarrow(350);
  // No rows until the list has loaded. A refetch that fails keeps the earlier data, so the rows
  // can stay below an error hint.
  const editors = members.data?.filter(isActiveEditor) ?? [];
  // The query returns answered invitations too, and the panel needs those to explain a late
  // answer, so they are left out here and not in the query.
  const pending = invitations.data?.filter(({ state }) => state === 'pending') ?? [];
  return (
    <TeamSection
      title="Участники"
      hint="Каждый работает в своём аккаунте — видно, кто что написал."
    >
      <AppRow
        title="Вы"
        left={<AppIcon icon={User} tone="text" />}
        right={<TeamRowDetail label="Владелец" />}
      />
      {(members.isPending || invitations.isPending) && <TeamHint>Загружаем участников…</TeamHint>}
      {members.error && <TeamHint error>{teamError(members.error)}</TeamHint>}
      {invitations.error && <TeamHint error>{teamError(invitations.error)}</TeamHint>}
      {notice && <TeamHint>{notice}</TeamHint>}
      {editors.map((member) => {
        const name = getMemberName(member);
        // Either part may be undefined: the first when the member has no separate name to show,
        // the second until the communities are loaded. `joinShown` drops such gaps.
        const about = [getOwnName(member), communities && countCommunities(member, communities)];
        return (
          <AppRow
            key={member.id}
            title={name}
            titleLines={3}
            subtitle={joinShown(isNarrow && 'Редактор', ...about)}
            left={<AppIcon icon={User} tone="text" />}
            right={!isNarrow && <TeamRowDetail label="Редактор" />}
            hasChevron
            accessibilityLabel={`${name}. Редактор. ${joinShown(...about)}`}
            onPress={() => onOpen({ kind: 'member', id: member.id })}
          />
        );
      })}
      {pending.map((invitation) => {
        const { id, email = '', expires_at, community_names } = invitation;
        const [date, names] = [formatTeamDate(expires_at), community_names.join(', ')];
        return (
          <AppRow
            key={id}
            title={email}
            titleLines={3}
            subtitle={`${isNarrow ? 'Ждём ответа до' : 'До'} ${date} · ${names}`}
            subtitleLines={3}
            left={<AppIcon icon={Mail} tone="text" />}
            right={!isNarrow && <TeamRowDetail label="Ждём ответа" />}
            accessibilityLabel={`${email}. Ждём ответа до ${date}. Группы: ${names}`}
            disabled={busy}
            onPress={() => onRevoke(invitation)}
          />
        );
      })}
      <HubRow
        icon={UserPlus}
        title="Пригласить редактора"
        subtitle={communities?.length === 0 ? 'Сначала подключите сообщество' : undefined}
        onPress={() => onOpen({ kind: 'invite' })}
      />
    </TeamSection>
  );
}

/**
 * Falsy parts vanish together with their separator: `false`, `undefined` and "Группы: 2 из 3" give
 * just "Группы: 2 из 3", with no stray dot in front.
 */
const joinShown = (...texts: unknown[]) => texts.filter(Boolean).join(' · ');

/**
 * Counts only ids that are in the team's list. A member with ids a, b and x in a team of a, b and
 * c gets "Группы: 2 из 3", so the first number can't exceed the second.
 */
function countCommunities({ community_ids }: TeamMember, communities: readonly TeamCommunity[]) {
  const own = communities.filter(({ id }) => community_ids.includes(id));
  return `Группы: ${own.length} из ${communities.length}`;
}
