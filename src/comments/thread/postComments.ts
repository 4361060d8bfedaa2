/*
 * Loads a post's comments page by page through the app's server and joins them into one list
 * without repeats. Each page says where the next one starts, and the query goes on from there
 * until a page names no further start.
 */
import { useInfiniteQuery } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { validateListReply } from '@/core/api/validateReply';
import { fetchPageWithoutGap } from '@/core/cache/fetchPageWithoutGap';
import { uniqueBy } from '@/core/uniqueBy';
import { readPostComment } from '@/records/vk/wallComments';

type Reply = { comments?: unknown; total_count?: unknown; next_from?: unknown };

const PAGE_SIZE = 50;

const getIds = ({ comments }: { comments: { comment_id: number }[] }) =>
  comments.map(({ comment_id }) => comment_id);

/** The comments under any VK post, loaded through the server. */
export function usePostComments(owner_id: number, post_id: number) {
  return useInfiniteQuery({
    queryKey: ['post-comments', owner_id, post_id],
    queryFn: (context) =>
      fetchPageWithoutGap(
        context,
        async (offset: number) => {
          const body = { owner_id, post_id, offset, count: PAGE_SIZE };
          const config = { _isRead: true };
          const reply = await api.post<Reply | null>('/parsers/post-comments', body, config);
          const data = reply.data ?? {};
          // A missing `next_from` parses to NaN, which is not greater than any offset and so ends
          // the paging. From offset 50, "100" leads on to 100, while "50" also ends it; otherwise
          // the same page would be loaded forever.
          const next = Number.parseInt(String(data.next_from), 10);
          return {
            comments: validateListReply(data.comments, readPostComment, {
              isFirstPage: offset === 0,
            }),
            total: Number(data.total_count) || 0,
            next: next > offset ? next : undefined,
          };
        },
        getIds,
      ),
    initialPageParam: 0,
    getNextPageParam: ({ next }) => next,
    // Pages can overlap when comments are added or removed between loads, so repeats are dropped
    // by id. The total is the one that the first page reported, or 0 before there is one.
    select: ({ pages }) => ({
      comments: uniqueBy(
        pages.flatMap(({ comments }) => comments),
        ({ comment_id }) => comment_id,
      ),
      total: pages[0]?.total ?? 0,
    }),
    staleTime: 120_000,
  });
}
