import { type QueryClient, skipToken, useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import { restoreDeletedComments } from '@/comments/deletion/deletedComments';
import { api } from '@/core/api/api';
import { validateListReply } from '@/core/api/validateReply';
import { cutLongList } from '@/core/cache/persistedQueries';
import { findCommunity } from '@/core/community/communityIds';
import {
  accountStorageKey,
  assertAccountSession,
  captureAccountSession,
  isAccountSessionCurrent,
} from '@/core/session/accountSession';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { listReader } from '@/records/recordReader';
import { readWallComment, type WallCommentRecord } from '@/records/vk/wallComments';
import { usePolling } from '@/ui/usePolling';
import { WALL_KEYS } from '@/wall/data/wallKeys';

/** The query key prefix of all communities' recent comments. */
export const WALL_COMMENTS_KEY = ['wall-comments'] as const;

const feedKey = (groupId: string | null, days: number) =>
  [...WALL_COMMENTS_KEY, groupId, days] as const;

/** `feedGroupId` is its community as the settings name it; `group_id` can be the number of one with a short name. */
export type FeedComment = WallCommentRecord & { feedGroupId: string | null };

/** The first comments of the last loaded list, stored on the device with its time so that they count as stale. */
type CachedFeed = { loadedAt: number; comments: FeedComment[] };

const commentsCacheKey = (groupId: string | null, days: number) =>
  accountStorageKey(`@comments_cache_${groupId ?? 'default'}_${days}`);

/** Comments without a `group_id` belong to the requested community. */
const createReader =
  (groupId: string | null) =>
  (arrived: unknown): FeedComment | undefined => {
    const comment = readWallComment(arrived);
    if (!comment) return undefined;
    const group_id = comment.group_id ?? groupId;
    return { ...comment, group_id, feedGroupId: groupId ?? group_id };
  };

async function fetchWallComments(groupId: string | null, days: number): Promise<FeedComment[]> {
  const session = captureAccountSession();
  const params = { days, ...(groupId && { group_id: groupId }) };
  const { data } = await api.get('/vk/wall-comments', { params });
  const comments = validateListReply(data, createReader(groupId));
  assertAccountSession(session);
  const cached: CachedFeed = { loadedAt: Date.now(), comments: cutLongList(comments) };
  // A failure is harmless: the next start then has nothing to show until the list is loaded.
  setDeviceItem(commentsCacheKey(groupId, days), JSON.stringify(cached)).catch(() => {});
  return comments;
}

async function showCachedFeed(client: QueryClient, groupId: string | null, days: number) {
  const session = captureAccountSession();
  const key = feedKey(groupId, days);
  const isNeeded = () => isAccountSessionCurrent(session) && client.getQueryData(key) === undefined;
  if (!isNeeded()) return;
  await restoreDeletedComments();
  const text = await getDeviceItem(commentsCacheKey(groupId, days));
  if (!text || !isNeeded()) return;
  const { loadedAt, comments } = JSON.parse(text) as Partial<CachedFeed>;
  if (!Array.isArray(comments) || !loadedAt) return;
  client.setQueryData(key, listReader(createReader(groupId))(comments), { updatedAt: loadedAt });
}

/**
 * The comments of the last days under a community's posts, refetched every minute while `isVisible`. Until
 * the first reply it shows the list stored on the device.
 */
export function useRecentComments(groupId: string | null, days: number, isVisible: boolean) {
  const client = useQueryClient();
  const polling = usePolling('recentComments');
  useEffect(() => {
    showCachedFeed(client, groupId, days).catch(() => {});
  }, [client, groupId, days]);
  return useQuery({
    queryKey: feedKey(groupId, days),
    queryFn: () => fetchWallComments(groupId, days),
    retry: 1,
    staleTime: 0,
    ...polling,
    refetchInterval: isVisible && polling.refetchInterval,
    meta: { silent: true },
  });
}

/** The texts of the commented posts, by post id. */
export function usePostPreviews(groupId: string | null, postIds: number[]) {
  return useQuery({
    queryKey: WALL_KEYS.previews(groupId, postIds.join(',')),
    queryFn:
      groupId && postIds.length > 0
        ? async () => {
            const body = { group_id: groupId, post_ids: postIds };
            const { data } = await api.post('/vk/post-previews', body, { _isRead: true });
            return (data ?? {}) as Record<string, unknown>;
          }
        : skipToken,
    // Keep the texts while a changed list loads, but not another community's, whose posts have the same ids.
    placeholderData: (previous, query) => (query?.queryKey[1] === groupId ? previous : undefined),
    staleTime: 300_000,
    meta: { silent: true },
  });
}

/** The community chosen in the settings for the recent comments, otherwise the active one. */
export function getCommentsGroupId(
  chosen: string | null | undefined,
  activeGroupId: string | null,
  groups: readonly { group_id: string }[],
): string | null {
  const group = chosen ? findCommunity(groups, chosen) : undefined;
  return group?.group_id ?? activeGroupId;
}
