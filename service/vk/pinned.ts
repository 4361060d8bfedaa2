import { z } from 'zod';
import { type Family, readBody, refuse } from '../family';
import { later } from '../later';
import { withTrackedLinks } from '../posts/links';
import { withValues } from '../variables';
import { type Account, perAccount } from '../world';
import { findAttachment } from './attachments';
import { addPost, communityNumber, getVk } from './getVk';

const Config = z.strictObject({
  group_id: z.string().min(1),
  text: z.string(),
  attachments_str: z.string().nullish(),
  republish_cycle_minutes: z.int().min(0),
  interval_minutes: z.int().min(0),
  current_post_id: z.int().nullish(),
});
type Config = z.output<typeof Config>;

const getConfigs = perAccount(() => new Map<number, Config>());

/**
 * Schedules the renewal of the pinned post: the service publishes it again in every cycle, so that it
 * stays at the top of the feeds.
 */
function renewLater(account: Account, group: number, config: Config) {
  if (!config.republish_cycle_minutes) return;
  later(account, config.republish_cycle_minutes * 60, () => {
    if (getConfigs(account).get(group) !== config) return;
    const vk = getVk(account);
    const { posts } = vk;
    const old = posts.find(
      ({ owner_id, id }) => owner_id === -group && id === config.current_post_id,
    );
    if (!old) return;
    const references = (config.attachments_str ?? '').split(',').filter(Boolean);
    const attachments = references.flatMap((reference) => findAttachment(account, reference) ?? []);
    posts.splice(posts.indexOf(old), 1);
    for (const post of posts) if (post.owner_id === -group) delete post.is_pinned;
    config.current_post_id = addPost(vk, {
      owner_id: -group,
      text: withTrackedLinks(account, withValues(account, group, config.text)),
      attachments,
      is_pinned: 1,
    }).id;
    renewLater(account, group, config);
  });
}

export function keepPinned(account: Account, group: number, config: Config) {
  getConfigs(account).set(group, config);
  renewLater(account, group, config);
}

export const pinned: Family = (app) => {
  const community = (account: Account, group_id: string) =>
    communityNumber(account, group_id) ?? refuse(404, 'Такого сообщества нет');

  app.get('/vk/pinned/config/:group', (c) => {
    const { account } = c.var;
    const config = getConfigs(account).get(community(account, c.req.param('group')));
    return c.json({ has_config: Boolean(config), ...config });
  });

  app.post('/vk/pinned/config', async (c) => {
    const config = await readBody(c, Config);
    const { account } = c.var;
    keepPinned(account, community(account, config.group_id), config);
    return c.json({ ok: true });
  });

  app.delete('/vk/pinned/config/:group', (c) => {
    const { account } = c.var;
    getConfigs(account).delete(community(account, c.req.param('group')));
    return c.json({ ok: true });
  });
};
