import { z } from 'zod';
import { type Family, readBody, refuse } from '../family';
import { seededRandom } from '../pictures/random';
import { settingsOf } from '../settings';
import { type Account, perAccount } from '../world';
import { communityNumber, vkOf } from './vkOf';

const onlineOf = perAccount(({ data }) => new Set((data.onlineCommunities ?? []) as number[]));

function withKey(account: Account, group_id: string) {
  const entry = settingsOf(account).groups.find((group) => group.group_id === group_id);
  if (!entry?.community_token) refuse(400, 'Ключ сообщества не настроен');
  return communityNumber(account, group_id) ?? refuse(404, 'Такого сообщества нет');
}

const DAY = 86_400_000;

/** What the service tells about a community beside its wall: its last post, whether it is online, its days in figures. */
export const communityLife: Family = (app) => {
  app.get('/vk/messages/online-status/:group', (c) => {
    const { account } = c.var;
    return c.json({ online: onlineOf(account).has(withKey(account, c.req.param('group'))) });
  });

  app.post('/vk/messages/online', async (c) => {
    const { group_id, enable } = await readBody(
      c,
      z.strictObject({ group_id: z.string(), enable: z.boolean() }),
    );
    const community = withKey(c.var.account, group_id);
    const online = onlineOf(c.var.account);
    if (enable) online.add(community);
    else online.delete(community);
    return c.json({ online: enable });
  });

  app.get('/vk/last-post-time', (c) => {
    const owner = -(communityNumber(c.var.account, c.req.query('group_id') ?? '') ?? 0);
    const posts = vkOf(c.var.account).posts.filter(({ owner_id }) => owner_id === owner);
    const last = posts.sort((a, b) => b.date - a.date)[0];
    return c.json({
      last_post_at: last ? new Date(last.date * 1000).toISOString() : null,
      post_url: last ? `https://vk.com/wall${owner}_${last.id}` : null,
    });
  });

  app.get('/vk/stats/fresh/:group', (c) => {
    const { account } = c.var;
    const community = communityNumber(account, c.req.param('group'));
    if (!settingsOf(account).vk_token || !community) refuse(409, { code: 'stats_unavailable' });
    const days = Number(c.req.query('days') ?? 7);
    return c.json(Array.from({ length: days }, (_, ago) => dayOf(community, ago)));
  });
};

function dayOf(community: number, ago: number) {
  const period_from = new Date(Date.now() - ago * DAY).toISOString().slice(0, 10);
  const { between } = seededRandom(`${community}${ago}`);
  const count = (most: number) => Math.round(between(most / 4, most));
  const reach = count(4000);
  return {
    period_from,
    reach: {
      reach,
      reach_subscribers: Math.round(reach * 0.7),
      mobile_reach: Math.round(reach * 0.85),
      sex: [
        { value: 'f', count: Math.round(reach * 0.6) },
        { value: 'm', count: Math.round(reach * 0.4) },
      ],
      age: [
        { value: '18-21', count: Math.round(reach * 0.2) },
        { value: '30-35', count: Math.round(reach * 0.8) },
      ],
      cities: [{ name: 'Светлогорск', value: 61, count: Math.round(reach * 0.7) }],
      countries: [{ name: 'Россия', value: 1, count: reach }],
    },
    visitors: { visitors: count(600), views: count(1500), mobile_views: count(1200) },
    activity: {
      likes: count(200),
      comments: count(40),
      reposts: count(20),
      subscribed: count(24),
      unsubscribed: count(9),
    },
  };
}
