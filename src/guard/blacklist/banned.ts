import { useInfiniteQuery } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { validateListReply } from '@/core/api/validateReply';
import { fetchPageWithoutGap } from '@/core/cache/fetchPageWithoutGap';
import { uniqueBy } from '@/core/uniqueBy';
import type { BannedItem } from '@/records/settings/guard';
import { readBannedItem } from '@/records/settings/guardReader';
import { GUARD_KEY, guardBase } from '../data/guardPaths';

/** The page size of the service. */
const BANNED_PAGE = 100;

async function loadPage(gid: string, offset: number) {
  const { data } = await api.get(`${guardBase(gid)}/banned`, { params: { offset } });
  const items = validateListReply<BannedItem>(data?.items, readBannedItem, {
    isFirstPage: offset === 0,
  });
  const total = Number(data.count) || 0;
  const next = offset + BANNED_PAGE;
  return { items, total, next: items.length > 0 && next < total ? next : undefined };
}

/** The community's blacklist as VK keeps it. */
export function useBanned(gid: string) {
  return useInfiniteQuery({
    queryKey: GUARD_KEY(gid, 'banned'),
    queryFn: (context) => fetchPageWithoutGap(context, (offset) => loadPage(gid, offset)),
    initialPageParam: 0,
    getNextPageParam: ({ next }) => next,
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
