import { z } from 'zod';
import { type Family, readBody, refuse } from '../family';
import { communityNumber } from '../garage/publishItem';
import { later } from '../later';
import { type Account, perAccount } from '../world';
import { attachmentOf } from './media';
import { vkOf } from './vkOf';
import { unixTime } from './vkRecords';

const Config = z.strictObject({
  group_id: z.string().min(1),
  text: z.string(),
  attachments_str: z.string().nullish(),
  republish_cycle_minutes: z.int().min(0),
  interval_minutes: z.int().min(0),
  current_post_id: z.int().nullish(),
});
type Config = z.output<typeof Config>;

const configsOf = perAccount(() => new Map<number, Config>());

/** The service publishes the pinned post anew in every cycle, so that it stays at the top of the feeds. */
function renewLater(account: Account, group: number, config: Config) {
  if (!config.republish_cycle_minutes) return;
  later(account, config.republish_cycle_minutes * 60, () => {
    if (configsOf(account).get(group) !== config) return;
    const { posts } = vkOf(account);
    const old = posts.find(
      ({ owner_id, id }) => owner_id === -group && id === config.current_post_id,
    );
    if (!old) return;
    const id = Math.max(...posts.map((post) => post.id)) + 1;
    const references = (config.attachments_str ?? '').split(',').filter(Boolean);
    const attachments = references.flatMap((reference) => attachmentOf(account, reference) ?? []);
    posts.splice(posts.indexOf(old), 1, {
      ...old,
      id,
      date: unixTime(),
      text: config.text,
      attachments,
      is_pinned: 1,
    });
    config.current_post_id = id;
    renewLater(account, group, config);
  });
}

export const pinned: Family = (app) => {
  const community = (account: Account, group_id: string) =>
    communityNumber(account, group_id) ?? refuse(404, 'Такого сообщества нет');

  app.get('/vk/pinned/config/:group', (c) => {
    const { account } = c.var;
    const config = configsOf(account).get(community(account, c.req.param('group')));
    return c.json({ has_config: Boolean(config), ...config });
  });

  app.post('/vk/pinned/config', async (c) => {
    const config = await readBody(c, Config);
    const { account } = c.var;
    const group = community(account, config.group_id);
    configsOf(account).set(group, config);
    renewLater(account, group, config);
    return c.json({ ok: true });
  });

  app.delete('/vk/pinned/config/:group', (c) => {
    const { account } = c.var;
    configsOf(account).delete(community(account, c.req.param('group')));
    return c.json({ ok: true });
  });
};
