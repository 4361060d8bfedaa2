/*
 * Runs the owner's view of one team: it holds the queries, the invitation form, the page's task
 * and the question to confirm, and picks the content for `page`. The pages get data and callbacks
 * from here, so what one of them changes is reloaded for the others too. Withdrawing,
 * disconnecting and closing go through `ask`, and their request starts in `run`; an invitation
 * goes straight to the task. After a change the affected lists are fetched again, except after
 * closing, when `onClosed` takes over.
 */
import type { UseQueryResult } from '@tanstack/react-query';
import { type ReactNode, use, useEffect, useEffectEvent, useState } from 'react';
import { quoteName } from '@/core/community/communityNames';
import type { TeamCommunity, TeamInvitation, TeamWorkspace } from '@/records/team';
import type { TeamClient } from '@/team/data/teamClient';
import { teamError } from '@/team/data/teamErrors';
import { useSentForm } from '@/team/data/useSentForm';
import { TeamPrivacyContext } from '@/team/data/useTeamPrivacy';
import { useTeamTask } from '@/team/data/useTeamTask';
import { TeamAudit } from '@/team/history/TeamAudit';
import { formatTeamDate } from '@/team/kit/formatTeamDate';
import type { TeamConfirmAction } from '@/team/kit/TeamConfirmation';
import { TeamHint } from '@/team/kit/TeamHint';
import type { TeamWorkspacePage } from '@/team/kit/TeamWorkspacePage';
import { teamStyles } from '@/team/kit/teamStyles';
import { useTeamQuestion } from '@/team/kit/useTeamQuestion';
import { type InvitationBody, sendInvitation, useInvitationForm } from './invitations';
import {
  getMemberName,
  isActiveEditor,
  useAvailableCommunities,
  useMembers,
  useSentInvitations,
} from './ownedTeam';
import { TeamCommunitiesPage } from './TeamCommunitiesPage';
import { TeamInvitePage } from './TeamInvitePage';
import { TeamMemberPage } from './TeamMemberPage';
import { TeamMembersSection } from './TeamMembersSection';
import { TeamOwnerHub } from './TeamOwnerHub';
import { TeamVkRecovery } from './TeamVkRecovery';
import { closeTeam, disconnectCommunity, withdrawInvitation } from './teamChanges';
import { useConnectCommunities } from './useConnectCommunities';

type Props = {
  workspace: TeamWorkspace;
  /** Those of the team. */
  communities: UseQueryResult<TeamCommunity[]>;
  /** The refresh button of the list of communities. */
  communitiesAction: ReactNode;
  /** The hints about loading, failure and an empty list, for the same list. */
  communitiesStatus: ReactNode;
  client: TeamClient;
  /** The team no longer exists. */
  onClosed: () => void;
  page: TeamWorkspacePage;
  /**
   * The function form is for code that finishes later: it decides by the page open at that moment,
   * not by the one its closure remembers.
   */
  onOpen: (page: TeamWorkspacePage | ((current: TeamWorkspacePage) => TeamWorkspacePage)) => void;
  /** The frame with the page's title, which on a member's page is `memberTitle`. */
  render: (content: ReactNode, memberTitle?: string) => ReactNode;
};

/** What the owner of a team sees of it. */
export function TeamOwnerPanel({
  workspace,
  communities: teamCommunities,
  communitiesAction,
  communitiesStatus,
  client,
  onClosed,
  page,
  onOpen,
  render,
}: Props) {
  // A new object on each render, which does no harm to the queries: their keys are made of the ids
  // inside it and are compared by content.
  const team = { client, workspaceId: workspace.id };
  const { data: communities, refetch: refresh } = teamCommunities;
  const task = useTeamTask(client, page.kind);
  // These queries belong to the panel and not to a page, so moving from the hub to a member finds
  // the list already there.
  const members = useMembers(team);
  const invitations = useSentInvitations(team);
  const available = useAvailableCommunities(team);
  const connecting = useConnectCommunities({
    team,
    communities: communities ?? [],
    available: available.data,
    task,
    refresh,
  });
  // May be missing at first. The invitation page stays empty until it is there, and `invite` copes
  // with its absence as well.
  const form = useInvitationForm(workspace.id);
  const emptyOnceSent = useSentForm(form);
  const question = useTeamQuestion(task);
  const [notice, setNotice] = useState<string>();

  // Looked up in the live list, so a member who is removed or stops being an active editor while
  // his page is open disappears from here too.
  const member =
    page.kind === 'member'
      ? members.data?.find((each) => each.id === page.id && isActiveEditor(each))
      : undefined;
  const mayBeShown = use(TeamPrivacyContext);
  // `isSuccess` tells a missing member from an unknown one. Without it, opening a member's page
  // before the list has loaded, or after it has failed, would throw the owner back to the hub.
  const isMemberGone = page.kind === 'member' && members.isSuccess && !member;
  // An effect event sees the latest `onOpen` without making it a dependency, so a new callback
  // from the parent doesn't run the effect again.
  const openHub = useEffectEvent(() => onOpen({ kind: 'hub' }));
  // While `mayBeShown` is false the move to the hub is put off, not dropped: the flag is a
  // dependency, so the effect runs again when it changes.
  useEffect(() => {
    if (mayBeShown && isMemberGone) openHub();
  }, [mayBeShown, isMemberGone]);

  // Clears the notice first, so that the outcome of an earlier withdrawal doesn't stay on the hub
  // as if it belonged to the new question.
  const ask = (action: TeamConfirmAction) => {
    setNotice(undefined);
    question.ask(action);
  };

  const askToWithdraw = (invitation: TeamInvitation) => {
    const { id, email = '', expires_at, community_names } = invitation;
    ask({
      title: `Приглашение для ${email}`,
      message: `Ждём ответа до ${formatTeamDate(expires_at)}. Группы: ${community_names.join(', ')}. Если отозвать, приглашение пропадёт; если коллега уже в команде, доступ не изменится.`,
      confirmLabel: 'Отозвать приглашение',
      destructive: true,
      failure: `Приглашение не отозвано: ${email}`,
      // The colleague may have answered in the meantime, so both lists are loaded after the
      // withdrawal: an accepted invitation means a new member.
      run: async () => {
        await withdrawInvitation(team, invitation);
        // Takes the invitation from the result of the refetch, because `invitations.data` in this
        // closure is still that of an earlier render. By default `refetch` doesn't reject, so a
        // failed reload isn't reported as a failed withdrawal.
        const [{ data }] = await Promise.all([invitations.refetch(), members.refetch()]);
        setNotice(describeAnswer(data?.find((each) => each.id === id)));
      },
    });
  };

  const askToDisconnect = (community: TeamCommunity) =>
    ask({
      title: `Отключить ${quoteName(community.name)} от команды?`,
      message:
        'Никто в команде больше не сможет публиковать в эту группу. Если подключить группу снова, доступ редакторам придётся выдать заново. Пост, который уже уходит во ВКонтакте, остановить нельзя.',
      confirmLabel: 'Отключить',
      destructive: true,
      failure: `Сообщество ${quoteName(community.name)} не отключено от команды`,
      // The group is offered again only after the service has disconnected it. If the request
      // fails, neither the offer nor the team's list is touched.
      run: async () => {
        await disconnectCommunity(team, community);
        // Takes the group's VK id, not the `id` by which the team's lists and members refer to the
        // community.
        connecting.offerAgain(community.vk_group_id);
        await refresh();
      },
    });

  const askToClose = () =>
    ask({
      title: `Закрыть команду ${quoteName(workspace.name)}?`,
      message:
        'Все участники потеряют доступ к группам. Записи в Гараже останутся у вас. Пост, который уже уходит во ВКонтакте, остановить нельзя.',
      confirmLabel: 'Закрыть команду',
      destructive: true,
      failure: `Команда ${quoteName(workspace.name)} не закрыта`,
      // `onClosed` waits for the request, so after a failure the owner still has his team in front
      // of him.
      run: async () => {
        await closeTeam(team);
        onClosed();
      },
    });

  // The steps run in order and stop at the first failure. When `sendInvitation` throws, for
  // instance because an earlier, different invitation turned up, the form keeps its text and the
  // page stays open.
  const invite = (body: InvitationBody) =>
    task.change(`Приглашение не отправлено: ${body.email}`, async () => {
      setNotice(undefined);
      // Taken before the request, so it holds what the form contained when sending began, not what
      // was typed while waiting.
      const fields = form?.store.getState();
      await sendInvitation(team, body);
      if (fields) await emptyOnceSent(fields);
      await invitations.refetch();
      // Leaves only the invitation page: 'invite' becomes 'hub', but an owner who has moved on to
      // 'history' meanwhile stays there.
      onOpen((current) => (current.kind === 'invite' ? { kind: 'hub' } : current));
    });

  function renderPage() {
    switch (page.kind) {
      case 'hub':
        return (
          <TeamOwnerHub
            team={team}
            workspace={workspace}
            communities={teamCommunities}
            membersSection={
              <TeamMembersSection
                members={members}
                invitations={invitations}
                communities={communities}
                notice={notice}
                busy={task.busy}
                onOpen={onOpen}
                onRevoke={askToWithdraw}
              />
            }
            task={task}
            onOpen={onOpen}
            onClose={askToClose}
          />
        );
      case 'communities':
        return (
          <TeamCommunitiesPage
            rows={communities?.map((group) => (
              <TeamVkRecovery
                key={group.id}
                team={team}
                group={group}
                busy={task.busy}
                onDisconnect={() => askToDisconnect(group)}
                refresh={refresh}
              />
            ))}
            communitiesAction={communitiesAction}
            communitiesStatus={communitiesStatus}
            available={available}
            connecting={connecting}
            task={task}
          />
        );
      case 'invite':
        return (
          form && (
            <TeamInvitePage
              form={form}
              communities={communities}
              communitiesStatus={communitiesStatus}
              task={task}
              onSend={(body) => void invite(body)}
              onCommunities={() => onOpen({ kind: 'communities' })}
            />
          )
        );
      case 'member':
        // Without a member there are three cases: the list failed and its error is shown, it is
        // still loading, or the member is gone. In the last case the loading text stands until the
        // effect above opens the hub.
        return member ? (
          <TeamMemberPage
            team={team}
            member={member}
            communities={communities}
            communitiesStatus={communitiesStatus}
            refresh={async () => {
              // One after the other, so the promise given to the page settles only when both the
              // member and the communities have been asked for again.
              await members.refetch();
              await refresh();
            }}
          />
        ) : (
          <TeamHint error={members.isError} style={teamStyles.hint}>
            {members.error ? teamError(members.error) : 'Загружаем…'}
          </TeamHint>
        );
      case 'history':
        return <TeamAudit workspaceId={workspace.id} client={client} />;
    }
  }

  // The confirmation stands beside the page and not inside it, so a question isn't tied to the
  // page that asked it. The title is undefined while no member is found.
  return render(
    <>
      {renderPage()}
      {question.confirmation}
    </>,
    member && getMemberName(member),
  );
}

/** For an invitation that its colleague has answered before the owner knew. */
function describeAnswer(invitation: TeamInvitation | undefined): string | undefined {
  // An invitation missing from the new list leaves `state` undefined, and so gives no notice. That
  // is also the result for a state other than the two below: the withdrawal went as wanted.
  const { email = '', state } = invitation ?? {};
  if (state === 'accepted') return `Приглашение для ${email} уже принято: человек в команде.`;
  if (state === 'declined') return `Приглашение для ${email} уже отклонено.`;
  return undefined;
}
