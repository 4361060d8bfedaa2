import type { QueryClient } from '@tanstack/react-query';
import { getChangedFields } from '@/core/getChangedFields';
import { isDeepEqual } from '@/core/isDeepEqual';
import { birthdayRecord, guardRecord, saveGroupRecord } from '@/core/settings/groupRecord';
import { changeSettings, saveSettings } from '@/core/settings/saveSettings';
import {
  buildSettingsPayload,
  formFromServer,
  type GroupDraft,
  newGroupDraft,
} from '@/core/settings/settingsForm';
import type { GroupEntry } from '@/records/settings/settings';
import { readGroup } from '@/records/settings/settingsReader';
import { readdress } from './readdress';

/**
 * Stores a community by its number that was stored by its short name. Its entry goes last, when the one by the number
 * has everything: key, hashtags and bot, the rules of the comment guard, greetings, posts and parsers. So a failure
 * loses nothing, and a repetition goes on from there.
 */
export async function storeByNumber(
  client: QueryClient,
  shortName: string,
  number: string,
): Promise<void> {
  const isOld = ({ group_id }: { group_id: string }) => group_id === shortName;
  const blank = readGroup({ group_id: number }) as GroupEntry;
  const { groups } = await saveSettings((form) => {
    const group = form.groups.find(isOld);
    if (!group) return form;
    const others = form.groups.filter(({ group_id }) => group_id !== number);
    // The user may have added it by its number, too, and set up other things there.
    const present = form.groups.find(({ group_id }) => group_id === number);
    const own = present && getChangedFields<GroupDraft>(present, newGroupDraft(number));
    return { ...form, groups: [...others, { ...group, ...own, group_id: number }] };
  });
  const old = groups.find(isOld);
  if (!old) return;
  await saveGroupRecord(client, guardRecord(number), (rules) =>
    isDeepEqual(rules, blank.comment_guard) ? old.comment_guard : rules,
  );
  await saveGroupRecord(client, birthdayRecord(number), (greetings) =>
    isDeepEqual(greetings, blank.birthday) ? old.birthday : greetings,
  );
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
