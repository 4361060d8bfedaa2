import type { ReactNode } from 'react';
import type { TeamCommunity, TeamWorkspace } from '@/records/team';
import type { TeamClient } from '@/team/data/teamClient';
import { TeamSection } from '@/team/kit/TeamSection';
import type { TeamWorkspacePage } from '@/team/kit/TeamWorkspacePage';
import { AppRow } from '@/ui/kit/AppRow';

export type TeamOwnerPanelProps = {
  workspace: TeamWorkspace;
  /** Empty while they load. */
  communities: TeamCommunity[];
  communitiesPending?: boolean;
  /** The refresh button of the list of communities. */
  communitiesAction: ReactNode;
  /** The hints about loading, failure and an empty list, for the same list. */
  communitiesStatus: ReactNode;
  client: TeamClient;
  /** Loads the communities again. */
  refresh: () => Promise<unknown>;
  /** The team no longer exists. */
  onClosed: () => void;
  page: TeamWorkspacePage;
  onOpen: (page: TeamWorkspacePage | ((current: TeamWorkspacePage) => TeamWorkspacePage)) => void;
  /** The frame with the page's title, which on a member's page is `memberTitle`. */
  render: (content: ReactNode, memberTitle?: string) => ReactNode;
};

/** What the owner of a team sees of it. */
export function TeamOwnerPanel({
  communities,
  communitiesAction,
  communitiesStatus,
  render,
}: TeamOwnerPanelProps) {
  return render(
    <TeamSection title="Сообщества команды" action={communitiesAction}>
      {communitiesStatus}
      {communities.map(({ id, name }) => (
        <AppRow key={id} title={name} />
      ))}
    </TeamSection>,
  );
}
