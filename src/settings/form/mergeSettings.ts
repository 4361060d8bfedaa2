import { findCommunity } from '@/core/community/findCommunity';
import { isDeepEqual } from '@/core/isDeepEqual';
import { type GroupDraft, newGroupDraft, type SettingsForm } from '@/core/settings/settingsForm';
import { type Merge, mergeChanges } from '@/ui/form/mergeChanges';

/** Lays the user's changes over newer settings, those of each community and each list one by one. */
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
    // Removed here, or added elsewhere.
    if (!own) return isInNone(group) ? group : [];
    const before = bases.map(
      (groups) =>
        findCommunity(groups, group.group_id) ?? newGroupDraft(own.group_id, own.display_name),
    );
    return mergeGroup(own, before, group);
  });
  // Whatever all of the bases had was removed elsewhere.
  const added = mine.filter((group) => !findCommunity(theirs, group.group_id) && !isInAll(group));
  return [...stored, ...added];
}

function mergeGroup(mine: GroupDraft, bases: GroupDraft[], theirs: GroupDraft): GroupDraft {
  const merged = { ...mergeChanges(mine, bases, theirs), group_id: theirs.group_id };
  // VK gives each key out once: one that was stored meanwhile is newer than what stands in the form.
  const isKeyNew = bases.every(
    (base) => !isDeepEqual(base.community_token, theirs.community_token),
  );
  if (!isKeyNew) return merged;
  const { community_token, community_token_skipped } = theirs;
  return { ...merged, community_token, community_token_skipped };
}
