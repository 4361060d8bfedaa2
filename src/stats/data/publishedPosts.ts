import { useInfiniteQuery, useQuery } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { validatePageReply, validateReply } from '@/core/api/validateReply';
import { fetchPageWithoutGap } from '@/core/cache/fetchPageWithoutGap';
import { useRefetchOnReturn } from '@/core/cache/listFreshness';
import type { Page } from '@/records/base';
import { listReader, objects, recordReader } from '@/records/recordReader';
import type { BestTimeResponse, HourBucket, PostStatsItem } from '@/records/stats';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';

export type StatsPeriod = '7d' | '30d' | '90d';
export type PostsSort = 'reach_total' | 'views' | 'likes' | 'comments';

/** A post published through the service, with its figures. */
export type PublishedPost = Pick<
  PostStatsItem,
  'garage_item_id' | 'vk_post_id' | 'post_text' | 'group_name' | 'created_at' | PostsSort
> & { post_attachments: { type?: unknown; preview_url?: unknown }[] };

const readPost = recordReader<PublishedPost>(({ garage_item_id }) => garage_item_id, {
  garage_item_id: '',
  vk_post_id: null,
  post_text: '',
  post_attachments: objects(),
  group_name: '',
  created_at: null,
  reach_total: 0,
  views: 0,
  likes: 0,
  comments: 0,
});

const PAGE_SIZE = 20;

type PostsPage = Page<PublishedPost> & {
  /** The offset of the next page; undefined when the list is complete. */
  next: number | undefined;
};

/** The posts of a period, best first. Without a community, those of all communities. */
export function usePostsListInfinite(
  group_id: string | null,
  period: StatsPeriod = '7d',
  sort_by: PostsSort = 'reach_total',
) {
  const isInFront = useIsInFront();
  const queryKey = ['posts-list', group_id ?? '__all__', period, sort_by];
  const query = useInfiniteQuery({
    queryKey,
    queryFn: (context) =>
      fetchPageWithoutGap(context, async (offset): Promise<PostsPage> => {
        const params = {
          ...{ period, sort_by, sort_order: 'desc', offset, limit: PAGE_SIZE },
          group_id: group_id ?? undefined,
        };
        const { data } = await api.get('/stats/posts/list', { params, signal: context.signal });
        const page = validatePageReply(data, readPost, { isFirstPage: offset === 0 });
        // Invalid records count too, as they do in the service's offsets.
        const received = (data.items ?? data).length;
        const next = offset + received;
        return { ...page, next: received >= PAGE_SIZE && next < page.total ? next : undefined };
      }),
    initialPageParam: 0,
    getNextPageParam: ({ next }) => next,
    subscribed: isInFront,
    refetchOnMount: false,
    refetchOnWindowFocus: false,
    meta: { silent: true },
  });
  useRefetchOnReturn(queryKey, isInFront);
  return query;
}

type Hour = Pick<HourBucket, 'hour' | 'avg_reach' | 'post_count'>;
export type BestTime = Pick<BestTimeResponse, 'best_hours'> & { buckets: Hour[] };

const readBestTime = recordReader<BestTime>(({ buckets, best_hours }) => buckets ?? best_hours, {
  buckets: listReader(
    recordReader<Hour>(({ hour }) => Number.isInteger(hour), {
      hour: 0,
      avg_reach: 0,
      post_count: 0,
    }),
  ),
  best_hours: listReader((hour) => (typeof hour === 'number' ? hour : undefined)),
});

/** The average reach of posts by their hour of publication. */
export const useBestTime = (group_id: string | null, period: StatsPeriod = '90d') =>
  useQuery({
    queryKey: ['stats-best-time', group_id ?? '__all__', period],
    queryFn: async () => {
      const params = { period, group_id: group_id ?? undefined };
      return validateReply((await api.get('/stats/best-time', { params })).data, readBestTime);
    },
    staleTime: 600_000,
    subscribed: useIsInFront(),
    meta: { silent: true },
  });
