import { NO_AUTHORS } from '@/vk/authors';
import { type WallPages, withDeleted, withPinned, withPost } from './changeWall';
import type { CommunityPost } from './communityPost';

const post = (id: number, fields: Partial<CommunityPost> = {}) =>
  ({ id, owner_id: -1, group_id: '1', date: id, ...fields }) as CommunityPost;

/** Two pages of three, the pinned post first, and more to come unless told otherwise. */
const wall = (total = 9): WallPages => ({
  pageParams: [0, 3],
  pages: [
    { items: [post(2, { is_pinned: 1 }), post(9), post(8)], nextOffset: 3 },
    { items: [post(7), post(6), post(5)], nextOffset: 6 },
  ].map((page) => ({ ...page, total, authors: NO_AUTHORS })),
});

const shown = ({ pages }: WallPages) => ({
  ids: pages.map(({ items }) => items.map(({ id }) => id)),
  next: pages.map(({ nextOffset }) => nextOffset),
});

test('what VK has changed is shown in VK’s order, and the next page still begins where the last ended', () => {
  expect(shown(withDeleted(wall(), post(8)))).toEqual({
    ids: [
      [2, 9],
      [7, 6, 5],
    ],
    next: [2, 5],
  });
  // The post unpinned by this is older than all that is loaded: it comes with its own page.
  expect(shown(withPinned(wall(), post(6, { is_pinned: 1 })))).toEqual({
    ids: [
      [6, 9, 8],
      [7, 5],
    ],
    next: [3, 5],
  });
  expect(shown(withPost(wall(6), post(2)))).toEqual({
    ids: [
      [9, 8],
      [7, 6, 5, 2],
    ],
    next: [2, 6],
  });
  expect(shown(withPost(wall(), post(7, { comments_disabled: 1 })))).toEqual(shown(wall()));
  expect(shown(withDeleted(wall(), post(1)))).toEqual(shown(wall()));
});
