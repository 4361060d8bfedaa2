import { createVkProxyApi, hasAdminToken } from '@/core/api/vkProxy';
import { logFailure } from '@/core/errors/localLog';
import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';
import { useSettings } from '@/core/settings/settings';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { openContentUrl } from './openContentUrl';
import {
  extractVkScreenName,
  getResolvedOwnerId,
  isVkEntityDestination,
  type ResolvedName,
  vkRefToOwnerId,
  vkRefToUrl,
} from './vkRefs';

/** Opens links to people and communities of VK inside the app, and all others in the browser. */
export function useOpenVkEntity() {
  const { openVkEntity } = useNavigationActions();
  const canAskVk = hasAdminToken(useSettings({ snapshot: true }).data);

  function openOwner(ownerId: number, name?: string, avatar?: string) {
    openVkEntity({
      owner_id: String(ownerId),
      ...(name && { name }),
      ...(avatar && { avatar }),
    });
  }

  async function openRef(ref: string, name?: string, avatar?: string): Promise<void> {
    const session = captureAccountSession();
    const ownerId = isVkEntityDestination(ref)
      ? (vkRefToOwnerId(ref) ?? (canAskVk && (await resolveOwnerId(ref))))
      : null;
    if (!isAccountSessionCurrent(session)) return;
    if (ownerId) openOwner(ownerId, name, avatar);
    else await openContentUrl(vkRefToUrl(ref));
  }

  return { openOwner, openRef };
}

async function resolveOwnerId(ref: string): Promise<number | null> {
  try {
    const params = { screen_name: extractVkScreenName(ref) };
    const vk = createVkProxyApi('admin');
    return getResolvedOwnerId(
      await vk.call<ResolvedName | null>('utils.resolveScreenName', params),
    );
  } catch {
    logFailure('[VkEntity] Failed to resolve screen name');
    return null;
  }
}
