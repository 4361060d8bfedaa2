import { findCommunity, isSameCommunity } from '@/core/community/communityIds';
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
  const stored = theirs.flatMap((group) => {
    const own = findCounterpart(group, theirs, mine);
    // Removed here. One that another device has added or changed since stays.
    if (!own) {
      const isAsBefore = (groups: GroupDraft[]) => {
        const before = findCounterpart(group, theirs, groups);
        const bot = before?.bot && { ...before.bot, rev: group.bot?.rev };
        return before && isDeepEqual({ ...before, group_id: group.group_id, bot }, group);
      };
      return bases.some(isAsBefore) ? [] : group;
    }
    const before = bases.map(
      (groups) =>
        findCommunity(groups, own.group_id) ?? newGroupDraft(own.group_id, own.display_name),
    );
    const merged = mergeGroup(own, before, group);
    // The other entry of the same community is gone: what was edited there goes on in this one.
    const former = mine.find(
      (each) =>
        each !== own &&
        isSameCommunity(each.group_id, group.group_id) &&
        findCommunity(theirs, each.group_id) === group,
    );
    if (!former) return merged;
    return mergeGroup(
      former,
      bases.map((groups) => findCommunity(groups, former.group_id) ?? former),
      merged,
    );
  });
  // A community that all bases had and that is gone now was removed on another device.
  const added = mine.filter(
    (group) =>
      !findCounterpart(group, mine, theirs) &&
      !bases.every((groups) => findCounterpart(group, mine, groups)),
  );
  return [...stored, ...added];
}

/** The entry of a group in another list. One community can have two entries, by its number and by its short name. */
function findCounterpart(group: GroupDraft, siblings: GroupDraft[], others: GroupDraft[]) {
  const found = findCommunity(others, group.group_id);
  return found && findCommunity(siblings, found.group_id) === group ? found : undefined;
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
