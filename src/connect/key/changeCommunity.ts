import { normalizeGroupId } from '@/core/community/normalizeGroupId';
import { saveSettings } from '@/core/settings/settings';
import type { GroupDraft } from '@/core/settings/settingsForm';
import { readClipboard, writeClipboard } from '@/platform/clipboard';
import type { CommunityKeyRow } from './CommunityKeyRow';
import type { CheckedKey } from './checkCommunityKey';

type Community = Pick<CommunityKeyRow, 'id' | 'name'>;

async function changeCommunity({ id, name }: Community, change: Partial<GroupDraft>) {
  const isMeant = ({ group_id }: GroupDraft) => normalizeGroupId(group_id) === id;
  await saveSettings((form) => {
    if (!form.groups.some(isMeant)) {
      throw new Error(`Сообщества «${name}» больше нет в Razude. Добавьте его снова.`);
    }
    return {
      ...form,
      groups: form.groups.map((group) => (isMeant(group) ? { ...group, ...change } : group)),
    };
  });
}

export async function saveCommunityKey(community: Community, { key, token }: CheckedKey) {
  await changeCommunity(community, { community_token: token, community_token_skipped: false });
  await forgetCopied(key, token);
}

export const skipCommunityKey = (community: Community) =>
  changeCommunity(community, { community_token_skipped: true });

/** Other apps read the clipboard too. */
async function forgetCopied(...keys: string[]) {
  try {
    const copied = await readClipboard();
    if (keys.some((key) => copied.includes(key))) await writeClipboard('');
  } catch {
    // Nobody waits for it.
  }
}
