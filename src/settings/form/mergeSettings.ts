import { findCommunity } from '@/core/community/communityIds';
import { isDeepEqual } from '@/core/isDeepEqual';
import { type GroupDraft, newGroupDraft, type SettingsForm } from '@/core/settings/settingsForm';
import { type Merge, mergeChanges } from '@/ui/form/mergeChanges';
import { mergeBots } from './mergeBots';

/**
 * Three-way merge of the settings form. Communities are merged one by one, and so are the entries of each
 * list.
 */
export const mergeSettings: Merge<SettingsForm> = (mine, bases, theirs) => ({
  ...mergeChanges(mine, bases, theirs, ['aiCustomButtons', 'aiHiddenPresets', 'textReplacements']),
  groups: mergeGroups(
    mine.groups,
    bases.map(({ groups }) => groups),
    theirs.groups,
  ),
});

function mergeGroups(mine: GroupDraft[], bases: GroupDraft[][], theirs: GroupDraft[]) {
  const isInAll = (group: GroupDraft) =>
    bases.every((groups) => findCommunity(groups, group.group_id));
  const isInNone = (group: GroupDraft) =>
    !bases.some((groups) => findCommunity(groups, group.group_id));

  const stored = theirs.flatMap((group) => {
    const own = findCommunity(mine, group.group_id);
    // Added on another device, or removed here.
    if (!own) return isInNone(group) ? group : [];
    const before = bases.map(
      (groups) =>
        findCommunity(groups, group.group_id) ?? newGroupDraft(own.group_id, own.display_name),
    );
    return mergeGroup(own, before, group);
  });
  // A community that all bases had and that is gone now was removed on another device.
  const added = mine.filter((group) => !findCommunity(theirs, group.group_id) && !isInAll(group));
  return [...stored, ...added];
}

function mergeGroup(mine: GroupDraft, bases: GroupDraft[], theirs: GroupDraft): GroupDraft {
  const bot = mergeBots(
    mine.bot,
    bases.map(({ bot }) => bot),
    theirs.bot,
  );
  const merged = {
    ...mergeChanges(mine, bases, theirs),
    group_id: theirs.group_id,
    bot,
    // An edited bot replaces the stored one that the app can't edit.
    ...(bot && { botSchemaError: undefined }),
  };
  // VK shows a key only once, when it is made. So a key saved on another device is newer than the one in
  // this form.
  const isKeyNew = bases.every(
    (base) => !isDeepEqual(base.community_token, theirs.community_token),
  );
  if (!isKeyNew) return merged;
  const { community_token, community_token_skipped } = theirs;
  return { ...merged, community_token, community_token_skipped };
}
