/*
 * Stores a community's key, or the decision to do without one, in the settings. Both exports patch
 * a single group through `changeCommunity`; saving a key then also clears it from the clipboard.
 */
import { findCommunity } from '@/core/community/communityIds';
import { quoteName } from '@/core/community/communityNames';
import { saveSettings } from '@/core/settings/saveSettings';
import type { GroupDraft } from '@/core/settings/settingsForm';
import { readClipboard, writeClipboard } from '@/platform/clipboard';
import type { CommunityKeyRow } from './CommunityKeyRow';
import type { CheckedKey } from './checkCommunityKey';

type Community = Pick<CommunityKeyRow, 'id' | 'name'>;

async function changeCommunity({ id, name }: Community, change: Partial<GroupDraft>) {
  await saveSettings((form) => {
    // Looked up in the form at the time of saving, as the community may have been removed since
    // its row was shown.
    const meant = findCommunity(form.groups, id);
    if (!meant)
      throw new Error(`Сообщества ${quoteName(name)} больше нет в Razude. Добавьте его снова.`);
    const groups = form.groups.map((group) => (group === meant ? { ...group, ...change } : group));
    return { ...form, groups };
  });
}

export async function saveCommunityKey(community: Community, { key, token }: CheckedKey) {
  // Saving comes first: if it throws, the clipboard keeps the key for another try.
  await changeCommunity(community, { community_token: token, community_token_skipped: false });
  await forgetCopied(key, token);
}

export const skipCommunityKey = (community: Community) =>
  changeCommunity(community, { community_token_skipped: true });

/** Other apps read the clipboard too. */
async function forgetCopied(...keys: string[]) {
  try {
    const copied = await readClipboard();
    // Searches inside the copied text, since the key may be part of a longer address. Unrelated
    // content stays.
    if (keys.some((key) => copied.includes(key))) await writeClipboard('');
  } catch {
    // Nobody waits for it.
  }
}
