import { useInfiniteQuery } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { validateListReply } from '@/core/api/validateReply';
import { uniqueBy } from '@/core/uniqueBy';
import { readPostComment } from '@/records/vk/wallComments';

type Reply = { comments?: unknown; total_count?: unknown; next_from?: unknown };

const PAGE_SIZE = 50;

/** The comments under any VK post, loaded through the server. */
export function usePostComments(owner_id: number, post_id: number) {
  return useInfiniteQuery({
    queryKey: ['post-comments', owner_id, post_id],
    queryFn: async ({ pageParam: offset }) => {
      const body = { owner_id, post_id, offset, count: PAGE_SIZE };
      const data = (await api.post<Reply | null>('/parsers/post-comments', body)).data ?? {};
      return {
        comments: validateListReply(data.comments, readPostComment),
        total: Number(data.total_count) || 0,
        next: Number.parseInt(String(data.next_from), 10),
      };
    },
    initialPageParam: 0,
    getNextPageParam: ({ next }, _pages, offset) => (next > offset ? next : undefined),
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
