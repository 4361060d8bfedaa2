import { useInfiniteQuery } from '@tanstack/react-query';
import { GUARD_KEY, guardBase } from '@/comments/ban/guardPaths';
import { api } from '@/core/api/api';
import { validateListReply } from '@/core/api/validateReply';
import { uniqueBy } from '@/core/uniqueBy';
import type { BannedItem, BannedPage } from '@/records/settings/guard';
import { readBannedItem } from '@/records/settings/guardReader';

/** The page size of the service. */
const BANNED_PAGE = 100;

export function bannedNextOffset(pages: readonly BannedPage[]): number | undefined {
  const last = pages.at(-1);
  const offset = pages.length * BANNED_PAGE;
  return last && last.items.length > 0 && offset < last.count ? offset : undefined;
}

async function loadPage(gid: string, offset: number): Promise<BannedPage> {
  const { data } = await api.get(`${guardBase(gid)}/banned`, { params: { offset } });
  const items = validateListReply<BannedItem>(data.items, readBannedItem);
  return { items, count: Number(data.count) || 0 };
}

/** The community's blacklist as VK keeps it. */
export function useBanned(gid: string) {
  return useInfiniteQuery({
    queryKey: GUARD_KEY(gid, 'banned'),
    queryFn: ({ pageParam }) => loadPage(gid, pageParam),
    initialPageParam: 0,
    getNextPageParam: (_last, pages) => bannedNextOffset(pages),
    select: ({ pages }) =>
      uniqueBy(
        pages.flatMap(({ items }) => items),
        ({ owner_id }) => owner_id,
      ),
    // Always refetched, because other administrators change the blacklist too.
    staleTime: 0,
    meta: { silent: true },
  });
}
