import { onToast } from '@/core/toast';
import { GarageScopeProvider } from '@/garage/data/scope/GarageScopeContext';
import {
  type GarageScope,
  PERSONAL_SCOPE,
  type SharedScope,
  scopeKey,
} from '@/garage/data/scope/garageScope';
import { SharedGarageLeaseProvider } from '@/garage/data/team/SharedGarageLeaseContext';
import { captureSharedGarageLease } from '@/garage/data/team/sharedGarageAccess';
import type { GarageItem } from '@/records/posts/garage';
import type { TeamMember } from '@/records/team';
import { TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { type TestAccount, testAccount } from '../../service/testing/testAccount';
import { testTeam } from '../../service/testing/testTeam';
import { renderSignedIn } from './renderSignedIn';
import { signInTestAccount } from './testSignIn';

export const community = String(TOWN);

/** Renders a hook with the providers of the garage screen, for the signed-in account. */
export async function renderGarage<T>(useIt: () => T, scope: GarageScope = PERSONAL_SCOPE) {
  const lease = scope.kind === 'shared' ? captureSharedGarageLease(scopeKey(scope)) : null;
  const screen = await renderSignedIn(useIt, ({ children }) => (
    <GarageScopeProvider scope={scope}>
      <SharedGarageLeaseProvider lease={lease}>{children}</SharedGarageLeaseProvider>
    </GarageScopeProvider>
  ));
  return { ...screen, lease };
}

/** Signs the app in as an editor of a team, whose owner works on another device. */
export async function signInTestEditor(serviceUrl: string, texts: string[]) {
  const owner = await testAccount(serviceUrl, {
    data: { ...connectedAccount(), garage: texts.map(garageItem) },
  });
  const editor = await signInTestAccount(serviceUrl);
  const team = await testTeam(owner, editor, TOWN);
  const scope: SharedScope = {
    kind: 'shared',
    workspaceId: team.workspace.id,
    communityId: team.community.id,
    vkGroupId: community,
    name: team.community.name,
    teamName: team.workspace.name,
    adsAllowed: false,
  };
  return { owner, editor, scope, garage: team.garage, revoke: () => removeEditor(owner, scope) };
}

export const garageItem = (post_text: string) => ({ post_text, target_group: community });

async function removeEditor(owner: TestAccount, { workspaceId }: SharedScope) {
  const path = `/team/workspaces/${workspaceId}/members`;
  const members = await owner.request<TeamMember[]>('GET', path);
  await owner.request('DELETE', `${path}/${members.find(({ role }) => role === 'editor')?.id}`);
}

/** Collects the messages of all toasts from now on. */
export function collectToasts(): string[] {
  const texts: string[] = [];
  onToast(({ message }) => texts.push(message));
  return texts;
}

export const getTexts = (items: GarageItem[] | undefined) => items?.map((item) => item.post_text);
