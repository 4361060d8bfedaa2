import { z } from 'zod';
import { BestTimeResponseSchema, PostStatsItemSchema } from '@/records/stats';
import { checked, type Family } from '../family';
import { getGarageItems } from '../garage/garageItems';
import { withStats } from '../garage/withStats';
import { page } from '../recordList';
import { getSettings } from '../settings';
import { getVk } from '../vk/getVk';
import { getReach } from '../vk/methods/wall';
import type { Account } from '../world';

const DAYS = { '7d': 7, '30d': 30, '90d': 90 };
const DAY_SECONDS = 86_400;

const Asked = z.object({ period: z.enum(['7d', '30d', '90d']), group_id: z.string().optional() });
type Asked = z.infer<typeof Asked>;

const Sorted = Asked.extend({
  sort_by: z.enum(['reach_total', 'views', 'likes', 'comments']),
  sort_order: z.literal('desc'),
  offset: z.string().optional(),
  limit: z.string().optional(),
});

/** Statistics of the posts published through the service, without those deleted from VK. */
export const postStats: Family = (app) => {
  app.get('/stats/posts/list', (c) => {
    const asked = checked(Sorted, c.req.query());
    const posts = publishedPosts(c.var.account, asked);
    return c.json(
      page(
        posts.sort((a, b) => b[asked.sort_by] - a[asked.sort_by]),
        asked,
      ),
    );
  });

  app.get('/stats/best-time', (c) => {
    const posts = publishedPosts(c.var.account, checked(Asked, c.req.query()));
    return c.json(bestTime(posts, getSettings(c.var.account).timezone));
  });

  app.get('/stats/export/csv', (c) => {
    const posts = publishedPosts(c.var.account, checked(Asked, c.req.query()));
    const rows = posts.map((post) => [
      post.created_at,
      post.group_name,
      post.post_text,
      post.reach_total,
      post.views,
      post.likes,
      post.comments,
    ]);
    const head = ['Дата', 'Сообщество', 'Текст', 'Охват', 'Просмотры', 'Лайки', 'Комментарии'];
    const csv = [head, ...rows].map((row) => row.map(quoted).join(';')).join('\r\n');
    return c.body(csv, 200, { 'Content-Type': 'text/csv; charset=utf-8' });
  });
};

const quoted = (cell: unknown) => `"${String(cell ?? '').replaceAll('"', '""')}"`;

function publishedPosts(account: Account, { period, group_id }: Asked) {
  const since = Date.now() / 1000 - DAYS[period] * DAY_SECONDS;
  const onWalls = new Map(
    getVk(account).posts.map((post) => [`${post.owner_id}_${post.id}`, post]),
  );
  return getGarageItems(account).flatMap((item) => {
    const post = onWalls.get(item.vk_post_id ?? '');
    if (item.status !== 'sent' || !post || post.date < since) return [];
    if (group_id && item.target_group !== group_id) return [];
    const { stats } = withStats(account, item);
    const group = getSettings(account).groups.find((each) => each.group_id === item.target_group);
    return PostStatsItemSchema.parse({
      garage_item_id: item.id,
      vk_post_id: item.vk_post_id,
      post_text: item.post_text ?? '',
      post_attachments: item.post_attachments,
      group_name: group?.display_name ?? '',
      created_at: new Date(post.date * 1000).toISOString(),
      ...getReach(post),
      reach_total: stats?.reach_total ?? 0,
      views: stats?.views ?? 0,
      likes: stats?.likes ?? 0,
      comments: stats?.comments ?? 0,
      reposts: stats?.reposts ?? 0,
    });
  });
}

type Published = ReturnType<typeof publishedPosts>;

function bestTime(posts: Published, timeZone: string | null) {
  const clock = new Intl.DateTimeFormat('en', {
    hour: 'numeric',
    hourCycle: 'h23',
    timeZone: timeZone ?? undefined,
  });
  const getHour = ({ created_at }: Published[number]) =>
    Number(clock.format(new Date(created_at ?? 0)));
  const buckets = Array.from({ length: 24 }, (_, hour) => {
    const within = posts.filter((post) => getHour(post) === hour);
    const average = (field: 'reach_total' | 'views' | 'likes' | 'comments') =>
      within.reduce((sum, post) => sum + post[field], 0) / Math.max(within.length, 1);
    return {
      hour,
      avg_reach: average('reach_total'),
      avg_views: average('views'),
      avg_likes: average('likes'),
      avg_comments: average('comments'),
      post_count: within.length,
    };
  });
  const best_hours = buckets
    .filter(({ post_count }) => post_count > 0)
    .sort((a, b) => b.avg_reach - a.avg_reach)
    .slice(0, 3)
    .map(({ hour }) => hour);
  return BestTimeResponseSchema.parse({ buckets, best_hours });
}
