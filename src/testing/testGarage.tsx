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
import { TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { testAccount } from '../../service/testing/testAccount';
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
  return {
    owner,
    editor,
    scope: toScope(team),
    garage: team.garage,
    revoke: team.removeEditor,
  };
}

export const garageItem = (post_text: string) => ({ post_text, target_group: community });

/** The garage of a test team, as the app chooses it. */
export const toScope = ({
  workspace,
  community: { id, vk_group_id, name },
}: Awaited<ReturnType<typeof testTeam>>): SharedScope => ({
  kind: 'shared',
  workspaceId: workspace.id,
  communityId: id,
  vkGroupId: String(vk_group_id),
  name,
  teamName: workspace.name,
  adsAllowed: false,
});

/** Collects the messages of all toasts from now on. */
export function collectToasts(): string[] {
  const texts: string[] = [];
  onToast(({ message }) => texts.push(message));
  return texts;
}

export const getTexts = (items: GarageItem[] | undefined) => items?.map((item) => item.post_text);
