import { mayHaveReachedVk } from '@/core/api/mayHaveReachedVk';
import { useStableCallbacks } from '@/core/useStableCallbacks';
import type { GarageEnv } from '@/garage/data/scope/garageEnv';
import { selectableGarageIds } from '@/garage/data/scope/garageRights';
import { getSentSourceLine } from '@/garage/data/scope/getSourceLine';
import { isBeingPublished } from '@/garage/data/writes/publications';
import { endsBeforeStart } from '@/post/ads/placementEnd';
import { withTeam } from '@/post/group/withTeam';
import { describePersonalOptions } from '@/post/options/listPersonalOptions';
import { storedPostProblem } from '@/post/postProblem';
import { getPublishedComment, getPublishedText } from '@/post/story/storyDraft';
import type { GarageItem } from '@/records/posts/garage';
import { hasKnownStatus } from '@/records/posts/garageStatus';
import { serviceNow, toServiceTime } from '@/records/serviceClock';
import { warnOfNoValue } from '@/variables/variables';
import { getGroupName } from '../rows/describeItem';

/** How long the service may take to publish a scheduled post. */
const PUBLISHING_MS = 120_000;

/** Stable functions that tell what the user may do now: rights can end while a question is open. */
export function useGarageRights(items: GarageItem[], env: GarageEnv, loadedAt: number) {
  const find = (id: string) => items.find((item) => item.id === id);

  return useStableCallbacks({
    canPublish(id: string) {
      const item = find(id);
      return env.canPublish && (!item || hasKnownStatus(item));
    },
    canActOnItem: (id: string) => !isBeingPublished(id) && env.canEdit(find(id)),
    /** Those of the ids that are loaded and may be changed. */
    selectable: (ids: Iterable<string>) =>
      selectableGarageIds(ids, items, env.canEdit).filter((id) => !isBeingPublished(id)),
    /** Names the revision that the user sees, so that a newer version is never published unseen. */
    toAction: (id: string) => ({ id, rev: find(id)?.edit_rev }),
    /** The community that a question names before the post goes out; undefined if there is only one. */
    getShownGroupName(id: string) {
      const item = find(id);
      const isOnly = !env.teamName && env.groups.length <= 1;
      return item && !isOnly ? withTeam(getGroupName(item, env), env.teamName) : undefined;
    },
    /** Adds to the question before the post goes out which variables have no value. */
    warnOfNoValue(question: string, id: string) {
      const item = find(id);
      const groupId = item?.target_group || env.groupId;
      const text = item && getPublishedText(item.post_text, item);
      const comment = item && getPublishedComment(item.auto_comment_text, item);
      return warnOfNoValue(question, text, { ...env, groupId }, comment);
    },
    describePersonalOptions(id: string) {
      const item = find(id);
      return item && describePersonalOptions(item, env.teamName);
    },
    isTrashOn: () => env.trashEnabled,
    /** True if VK didn't answer in time when the post was sent last. */
    hasUnknownOutcome: (id: string) => mayHaveReachedVk(find(id)?.fail_reason),
    /** Why the post can't go out as it is; null if it can. */
    findProblem(id: string) {
      const item = find(id);
      return item ? storedPostProblem(item, getSentSourceLine(item, env)) : null;
    },
    /** True if the post is an ad whose placement is over by then, so that VK would lose it at once. */
    wouldEndAtOnce(id: string, start: string) {
      const item = find(id);
      return item !== undefined && endsBeforeStart(item, Date.parse(start));
    },
    /** True if the post is published, or due: the service may have published it since the list was loaded. */
    mayBePublished(id: string) {
      const { status, scheduled_at } = find(id) ?? {};
      if (status === 'sent') return true;
      const isAwaited = status === 'scheduled' || status === 'queued';
      const time = Date.parse(scheduled_at ?? '');
      const isAfterLoad = time >= toServiceTime(loadedAt) - PUBLISHING_MS;
      return isAwaited && isAfterLoad && time <= serviceNow();
    },
  });
}
