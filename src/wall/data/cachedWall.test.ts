import { NO_AUTHORS } from '@/vk/authors';
import { deletePost, putPinnedPost, putPost, type WallPages } from './cachedWall';
import type { CommunityPost } from './communityPost';

const post = (id: number, fields: Partial<CommunityPost> = {}) =>
  ({ id, owner_id: -1, group_id: '1', date: id, ...fields }) as CommunityPost;

/** Two pages of three posts, the pinned one first. A `total` above 6 means that there are more pages. */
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
  expect(shown(deletePost(wall(), post(8)))).toEqual({
    ids: [
      [2, 9],
      [7, 6, 5],
    ],
    next: [2, 5],
  });
  // Post 2, now unpinned, is older than all loaded posts, so it disappears until its page is loaded.
  expect(shown(putPinnedPost(wall(), post(6, { is_pinned: 1 })))).toEqual({
    ids: [
      [6, 9, 8],
      [7, 5],
    ],
    next: [3, 5],
  });
  expect(shown(putPost(wall(6), post(2)))).toEqual({
    ids: [
      [9, 8],
      [7, 6, 5, 2],
    ],
    next: [2, 6],
  });
  expect(shown(putPost(wall(), post(7, { comments_disabled: 1 })))).toEqual(shown(wall()));
  expect(shown(deletePost(wall(), post(1)))).toEqual(shown(wall()));
});
