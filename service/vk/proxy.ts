import { z } from 'zod';
import { storedGroupId } from '@/records/settings/settings';
import { type Family, readBody } from '../family';
import { getSettings, hasVkLogin } from '../settings';
import type { Account } from '../world';
import { runDueTimers } from './deleteTimers';
import { getVk } from './getVk';
import { banMethods } from './methods/bans';
import { commentMethods } from './methods/comments';
import { editPost } from './methods/editPost';
import { longPoll } from './methods/events';
import { groupSettings } from './methods/groupSettings';
import { messages } from './methods/messages';
import { pages } from './methods/pages';
import { photos } from './methods/photos';
import { type VkMethods, VkRefusal } from './methods/vkMethod';
import { wall } from './methods/wall';

/** Every VK method that the app calls; a group of methods is one file. */
const methods: VkMethods = {
  ...pages,
  ...wall,
  ...commentMethods,
  ...banMethods,
  ...editPost,
  ...photos,
  ...messages,
  ...longPoll,
  ...groupSettings,
};

const Call = z.object({
  token_type: z.enum(['admin', 'community']),
  group_id: z.union([z.string(), z.int()]).nullish(),
  method: z.string().regex(/^\w+\.\w+$/),
  params: z.record(z.string(), z.unknown()).default({}),
});

export const vkProxy: Family = (app) => {
  app.post('/vk/proxy', async (c) => {
    const call = await readBody(c, Call);
    try {
      return c.json({ response: run(c.var.account, call) });
    } catch (error) {
      if (!(error instanceof VkRefusal)) throw error;
      return c.json({ error: { error_code: error.code, error_msg: error.message } });
    }
  });
};

function run(
  account: Account,
  { token_type, group_id, method: name, params }: z.output<typeof Call>,
) {
  const method = methods[name];
  if (!method) throw new VkRefusal(3, `Unknown method passed: ${name}`);
  runDueTimers(account);
  const vk = getVk(account);
  if (token_type === 'admin') {
    if (!hasVkLogin(account)) {
      throw new VkRefusal(5, 'User authorization failed: no access_token passed.');
    }
    if (method.key === 'community') {
      throw new VkRefusal(15, 'Access denied: method is available only with community auth');
    }
    return method.run({ account, vk, params });
  }
  const group = communityWithKey(account, String(group_id ?? ''));
  if (method.key === 'admin') {
    throw new VkRefusal(27, 'Group authorization failed: method is unavailable with group auth.');
  }
  return method.run({ account, vk, params, group });
}

function communityWithKey(account: Account, asked: string) {
  const id = storedGroupId(asked);
  const entry = getSettings(account).groups.find(({ group_id }) => group_id === id);
  if (!entry?.community_token) {
    throw new VkRefusal(5, 'User authorization failed: no access_token passed.');
  }
  return getVk(account).communities.find((each) => [String(each.id), each.screen_name].includes(id))
    ?.id;
}
