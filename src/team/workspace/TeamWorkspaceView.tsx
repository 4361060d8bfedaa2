/*
 * Chooses between the owner's panel and the editor's pages by the role in the workspace, and
 * supplies both with the same client, refresh button and status of the communities. The open page
 * is local state: `render` wraps content in a shell whose title and back button follow from it.
 * The owner's panel gets `page`, `setPage` and `render` and fills the shell itself, while the
 * editor's content is chosen here. Leaving or closing the team ends in `onDenied`, the same
 * callback that the client is given.
 */
import { type ReactNode, useState } from 'react';
import type { TeamWorkspace } from '@/records/team';
import { teamError } from '@/team/data/teamErrors';
import { useTeamCommunities } from '@/team/data/teamQueries';
import { useTeamApi } from '@/team/data/useTeamApi';
import { useTeamTask } from '@/team/data/useTeamTask';
import { TeamAudit } from '@/team/history/TeamAudit';
import { TeamHint } from '@/team/kit/TeamHint';
import { TeamShell } from '@/team/kit/TeamShell';
import { TeamTextAction } from '@/team/kit/TeamTextAction';
import type { TeamWorkspacePage } from '@/team/kit/TeamWorkspacePage';
import { TeamOwnerPanel } from '@/team/owner/TeamOwnerPanel';
import { CardRefreshAction } from '@/ui/settings/CardRefreshAction';
import { useMounted } from '@/ui/useMounted';
import { EditorHub } from './EditorHub';

type Props = {
  workspace: TeamWorkspace;
  onBack: () => void;
  /** The user has lost the team, or left it. */
  onDenied: () => void;
  /** A request got no reply. */
  onUnavailable: () => void;
};

/** An open team, as its owner or as one of its editors sees it. */
export function TeamWorkspaceView({ workspace, onBack, onDenied, onUnavailable }: Props) {
  const { id, name, role } = workspace;
  const [page, setPage] = useState<TeamWorkspacePage>({ kind: 'hub' });
  const client = useTeamApi(onDenied, onUnavailable);
  // A task of its own, so the button shows loading for a refresh started by hand and not for other
  // changes in the team.
  const refreshing = useTeamTask(client);
  const communities = useTeamCommunities(client, id);
  const isMounted = useMounted();
  // Used for both ends of a team: the owner has closed it or the editor has left it.
  const leaveTeam = () => {
    // Another team may be open by now.
    if (isMounted.current) onDenied();
  };

  const action = (
    <CardRefreshAction
      label="Обновить сообщества"
      loading={refreshing.busy}
      onPress={() => void refreshing.run(() => communities.refetch())}
    />
  );
  // The parts are independent: React Query keeps earlier data when a refetch fails, so an error
  // and the hint about an empty list can stand together.
  const status = (
    <>
      {communities.isPending && <TeamHint>Загружаем сообщества…</TeamHint>}
      {communities.error && <TeamHint error>{teamError(communities.error)}</TeamHint>}
      {communities.error && (
        <TeamTextAction title="Повторить" onPress={() => void communities.refetch()} />
      )}
      {communities.data?.length === 0 && (
        <TeamHint>
          {role === 'owner'
            ? 'Пока ни одного — отметьте нужные ниже.'
            : 'Владелец ещё не открыл вам сообщества.'}
        </TeamHint>
      )}
    </>
  );

  // The title is looked up by the page's kind: `history` comes from `titles`, `hub` is the team's
  // name and `member` is the caller's `memberTitle`. A new kind needs a title here or in `titles`.
  // Back leads from any other page to the hub, and only from the hub out of the team. As the key
  // is the kind, changing to another kind mounts the shell anew.
  const render = (content: ReactNode, memberTitle = 'Участник') => (
    <TeamShell
      // A page begins at its top.
      key={page.kind}
      title={{ ...titles, hub: name, member: memberTitle }[page.kind]}
      onBack={page.kind === 'hub' ? onBack : () => setPage({ kind: 'hub' })}
    >
      {content}
    </TeamShell>
  );

  // Every hook stands above this branch, as React needs the same hooks in the same order on each
  // render.
  if (role === 'owner') {
    return (
      <TeamOwnerPanel
        workspace={workspace}
        communities={communities}
        communitiesAction={action}
        communitiesStatus={status}
        client={client}
        onClosed={leaveTeam}
        page={page}
        onOpen={setPage}
        render={render}
      />
    );
  }
  // An editor has two pages: each kind except `history` shows the hub. After an error the hub gets
  // an empty list even if older data is still there, so only the status and its retry are shown.
  return render(
    page.kind === 'history' ? (
      <TeamAudit workspaceId={id} client={client} />
    ) : (
      <EditorHub
        workspace={workspace}
        client={client}
        communities={(!communities.error && communities.data) || []}
        communitiesAction={action}
        communitiesStatus={status}
        onOpenHistory={() => setPage({ kind: 'history' })}
        onLeft={leaveTeam}
      />
    ),
  );
}

/**
 * Lacks `hub` and `member`, whose titles depend on the open team and member; `render` adds them.
 */
const titles = {
  communities: 'Сообщества команды',
  invite: 'Пригласить редактора',
  history: 'История командной работы',
};
