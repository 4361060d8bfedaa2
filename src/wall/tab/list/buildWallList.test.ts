import { PostReachStatsSchema, WallPostSchema } from '@/records/vk/vk';
import type { CommunityPost } from '../../data/communityPost';
import { buildWallList } from './buildWallList';

const now = new Date('2027-03-10T12:00:00Z');
const daysAgo = (days: number) => now.getTime() / 1000 - days * 86_400;

const post = (id: number, days: number, fields: object = {}): CommunityPost => ({
  ...WallPostSchema.parse({ id, owner_id: -1, date: daysAgo(days), ...fields }),
  group_id: '1',
});

const likes = (count: number) => ({ likes: { count } });
const posts = [
  post(9, 40, { is_pinned: 1, text: 'Правила', ...likes(90) }),
  post(5, 0, { text: 'Закат над МОЛОМ', ...likes(5) }),
  post(4, 2, {
    text: 'Мол закрыт',
    copy_history: [{ id: 1, owner_id: -2, text: 'Цитата' }],
    ...likes(7),
  }),
  post(3, 7, likes(5)),
  post(2, 7.01, likes(50)),
];
const reachById = new Map(
  [
    { post_id: 5, reach_total: 0 },
    { post_id: 3, reach_total: 800 },
  ].map((each) => [each.post_id, PostReachStatsSchema.parse(each)]),
);
const timer = (post_id: number) => ({
  id: `t${post_id}`,
  owner_id: -1,
  post_id,
  delete_at: '',
  status: 'pending',
});

test.each([
  ['new', '', [9, 5, 4, 3, 2]],
  ['new', 'мол', [5, 4]],
  ['new', ' мол  закрыт ', [4]],
  ['new', 'цитата', [4]],
  ['new', ' ', [9, 5, 4, 3, 2]],
  ['likes', '', [4, 5, 3]],
  // Post 4 has no reach data yet: it comes after post 5, which nobody has seen.
  ['reach', '', [3, 5, 4]],
  ['delete_timer', '', [77, 4]],
  // Older posts are shown too, until the first statistics arrive.
  ['reach', '', [9, 5, 4, 3, 2], new Map()],
] as const)(
  'sorted by %s, with "%s" looked for',
  (sortMode, searchQuery, ids, reach = reachById) => {
    const shown = buildWallList({
      posts,
      reachById: reach,
      timers: [timer(77), timer(78), timer(4), timer(77)],
      postsWithTimer: [post(77, 400)],
      sortMode,
      searchQuery,
      periodDays: 7,
      now,
    });
    expect(shown.posts.map(({ id }) => id)).toEqual(ids);
    expect(shown.withoutReach).toBe(sortMode === 'reach' && reach.size > 0 ? 1 : 0);
  },
);
