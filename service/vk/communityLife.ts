/*
 * Tells whether a community is marked online, lets the app switch that mark, and tells when its
 * wall last got a post. The two online routes share one set of community numbers per account and
 * demand a community key in the settings; the last-post route reads only the wall and needs no
 * key.
 */
import { z } from 'zod';
import { type Family, readBody, refuse } from '../family';
import { getSettings } from '../settings';
import { type Account, perAccount } from '../world';
import { communityNumber, getVk } from './getVk';

const getOnlineCommunities = perAccount(
  ({ data }) => new Set((data.onlineCommunities ?? []) as number[]),
);

/**
 * The id must match the settings exactly as they hold it. A missing entry and an entry without a
 * key get the same 400, before the community itself is looked up.
 */
function withKey(account: Account, group_id: string) {
  const entry = getSettings(account).groups.find((group) => group.group_id === group_id);
  if (!entry?.community_token) refuse(400, 'Ключ сообщества не настроен');
  return communityNumber(account, group_id) ?? refuse(404, 'Такого сообщества нет');
}

/** What the service tells about a community beside its wall: its last post, whether it is online. */
export const communityLife: Family = (app) => {
  app.get('/vk/messages/online-status/:group', (c) => {
    const { account } = c.var;
    return c.json({
      online: getOnlineCommunities(account).has(withKey(account, c.req.param('group'))),
    });
  });

  app.post('/vk/messages/online', async (c) => {
    const { group_id, enable } = await readBody(
      c,
      z.strictObject({ group_id: z.string(), enable: z.boolean() }),
    );
    const community = withKey(c.var.account, group_id);
    const online = getOnlineCommunities(c.var.account);
    if (enable) online.add(community);
    else online.delete(community);
    return c.json({ online: enable });
  });

  app.get('/vk/last-post-time', (c) => {
    const owner = -(communityNumber(c.var.account, c.req.query('group_id') ?? '') ?? 0);
    const posts = getVk(c.var.account).posts.filter(({ owner_id }) => owner_id === owner);
    // The filter has made a new array, so sorting does not disturb the order of the account's
    // posts. An empty wall gives undefined here and null in both fields.
    const last = posts.sort((a, b) => b.date - a.date)[0];
    return c.json({
      last_post_at: last ? new Date(last.date * 1000).toISOString() : null,
      post_url: last ? `https://vk.com/wall${owner}_${last.id}` : null,
    });
  });
};
