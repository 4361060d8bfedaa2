/*
 * Puts a community's key, or the choice to skip it, into the settings by patching one group of the
 * form. The copied key is removed from the clipboard after a successful save.
 */
import { findCommunity } from '@/core/community/communityIds';
import { quoteName } from '@/core/community/communityNames';
import { saveSettings } from '@/core/settings/saveSettings';
import type { GroupDraft } from '@/core/settings/settingsForm';
import { deleteCopiedKeys } from '@/platform/clipboard';
import type { CheckedKey } from './checkCommunityKey';
import type { CommunityKeyRow } from './useCommunityKeyRows';

type Community = Pick<CommunityKeyRow, 'id' | 'name'>;

async function changeCommunity({ id, name }: Community, change: Partial<GroupDraft>) {
  await saveSettings((form) => {
    // A community removed in the meantime ends the save with an error instead of being added back.
    const target = findCommunity(form.groups, id);
    if (!target)
      throw new Error(`Сообщества ${quoteName(name)} больше нет в Razude. Добавьте его снова.`);
    // Compares by reference, so exactly the group that was found changes and the others keep their
    // identity.
    const groups = form.groups.map((group) => (group === target ? { ...group, ...change } : group));
    return { ...form, groups };
  });
}

export async function saveCommunityKey(community: Community, { key, token }: CheckedKey) {
  // Resets the skip mark too, so a community declined earlier counts as connected.
  await changeCommunity(community, { community_token: token, community_token_skipped: false });
  // The service may have stored another one than was copied.
  await deleteCopiedKeys([key]);
}

export const skipCommunityKey = (community: Community) =>
  changeCommunity(community, { community_token_skipped: true });
