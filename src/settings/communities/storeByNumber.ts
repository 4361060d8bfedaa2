import type { QueryClient } from '@tanstack/react-query';
import { saveBirthdayConfig, toBirthdayForm } from '@/birthday/birthdayConfig';
import { changeSettings, saveSettings } from '@/core/settings/saveSettings';
import { buildSettingsPayload, formFromServer } from '@/core/settings/settingsForm';
import { saveGuardConfig } from '@/guard/rules/guardConfig';
import { readdress } from '@/parsers/data/readdress';

/**
 * Stores a community by its number that was stored by its short name. Its entry goes last, when the one by the number
 * has everything: key, hashtags and bot, the rules of the comment guard, greetings, posts and parsers. So a failure
 * loses nothing, and a repetition goes on from there. `moveEdits` gives the unsaved edits of the one to the other.
 */
export async function storeByNumber(
  client: QueryClient,
  shortName: string,
  number: string,
  moveEdits: () => void,
): Promise<void> {
  const isOld = ({ group_id }: { group_id: string }) => group_id === shortName;
  const { groups } = await saveSettings((form) => {
    const group = form.groups.find(isOld);
    const isThere = !group || form.groups.some(({ group_id }) => group_id === number);
    return isThere ? form : { ...form, groups: [...form.groups, { ...group, group_id: number }] };
  });
  const old = groups.find(isOld);
  if (!old) return;
  moveEdits();
  await saveGuardConfig(client, number, () => old.comment_guard);
  await saveBirthdayConfig(client, number, () => toBirthdayForm(old.birthday));
  await readdress(client, [{ group_id: number }]);
  const toNumber = (id: string) => (id === shortName ? number : id);
  await changeSettings((stored) => {
    const form = formFromServer(stored);
    return {
      ...buildSettingsPayload(
        { ...form, groups: form.groups.filter((group) => !isOld(group)) },
        stored,
      ),
      comments_group_id: stored.comments_group_id && toNumber(stored.comments_group_id),
      tg_forward_groups: stored.tg_forward_groups.map(toNumber),
    };
  });
}
