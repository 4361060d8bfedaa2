import { type QueryClient, skipToken, useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import { restoreDeletedComments } from '@/comments/deletion/deletedComments';
import { api } from '@/core/api/api';
import { validateListReply } from '@/core/api/validateReply';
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
import { WALL_KEYS } from '@/wall/data/wallKeys';

/** Begins the key of every community's recent comments; their data is a plain list. */
export const WALL_COMMENTS_KEY = ['wall-comments'] as const;

const feedKey = (groupId: string | null, days: number) =>
  [...WALL_COMMENTS_KEY, groupId, days] as const;

/** The list as it was last loaded, and when: it must not pass for a fresh one. */
type Copy = { loadedAt: number; comments: WallCommentRecord[] };

const copyKey = (groupId: string | null, days: number) =>
  accountStorageKey(`@comments_cache_${groupId ?? 'default'}_${days}`);

/** A comment that names no community belongs to the one whose comments were asked for. */
const readFor = (groupId: string | null) => (arrived: unknown) => {
  const comment = readWallComment(arrived);
  return comment && { ...comment, group_id: comment.group_id ?? groupId };
};

async function loadFeed(groupId: string | null, days: number): Promise<WallCommentRecord[]> {
  const session = captureAccountSession();
  const params = { days, ...(groupId && { group_id: groupId }) };
  const { data } = await api.get('/vk/wall-comments', { params });
  const comments = validateListReply(data, readFor(groupId));
  assertAccountSession(session);
  const copy: Copy = { loadedAt: Date.now(), comments };
  // Without a copy the next start only takes longer.
  setDeviceItem(copyKey(groupId, days), JSON.stringify(copy)).catch(() => {});
  return comments;
}

async function showCopy(client: QueryClient, groupId: string | null, days: number) {
  const session = captureAccountSession();
  const key = feedKey(groupId, days);
  const isNeeded = () => isAccountSessionCurrent(session) && client.getQueryData(key) === undefined;
  if (!isNeeded()) return;
  await restoreDeletedComments();
  const text = await getDeviceItem(copyKey(groupId, days));
  if (!text || !isNeeded()) return;
  const { loadedAt, comments } = JSON.parse(text) as Partial<Copy>;
  if (!Array.isArray(comments) || !loadedAt) return;
  client.setQueryData(key, listReader(readFor(groupId))(comments), { updatedAt: loadedAt });
}

/**
 * What was written under a community's posts in the last days, loaded anew every minute while `isWatched`.
 * Until the service has answered, the list of last time shows.
 */
export function useRecentComments(groupId: string | null, days: number, isWatched: boolean) {
  const client = useQueryClient();
  useEffect(() => {
    showCopy(client, groupId, days).catch(() => {});
  }, [client, groupId, days]);
  return useQuery({
    queryKey: feedKey(groupId, days),
    queryFn: () => loadFeed(groupId, days),
    retry: 1,
    staleTime: 0,
    refetchInterval: isWatched && 60_000,
    meta: { silent: true },
  });
}

/** The texts of the posts that the comments belong to, by the posts' numbers. */
export function usePostPreviews(groupId: string | null, postIds: number[]) {
  return useQuery({
    queryKey: WALL_KEYS.previews(groupId, postIds.join(',')),
    queryFn:
      groupId && postIds.length > 0
        ? async () => {
            const body = { group_id: groupId, post_ids: postIds };
            const { data } = await api.post('/vk/post-previews', body);
            return (data ?? {}) as Record<string, unknown>;
          }
        : skipToken,
    // One comment more must not take the lines away. Another community's posts bear the same numbers.
    placeholderData: (held, query) => (query?.queryKey[1] === groupId ? held : undefined),
    staleTime: 300_000,
    meta: { silent: true },
  });
}

/** The community that the settings name for the page with recent comments, or else the active one. */
export function commentsGroupOf(
  chosen: string | null | undefined,
  activeGroupId: string | null,
  groups: readonly { group_id: string }[],
): string | null {
  const group = chosen ? findCommunity(groups, chosen) : undefined;
  return group?.group_id ?? activeGroupId;
}
