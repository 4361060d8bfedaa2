import type { Hono } from 'hono';
import { SHELTER } from '../../demo/communities';
import type { ServiceEnv } from '../../family';
import { absoluteAddress } from '../../pictures/pictures';
import { type Account, perAccount } from '../../world';
import { number, type VkMethods, VkRefusal } from './vkMethod';

type VkEvent = { type: string; object: unknown; group_id: number };

const getEvents = perAccount(() => ({ all: [] as VkEvent[], waiting: new Set<() => void>() }));

/** Tells whoever waits at VK's long poll; tests and the demo account do so through `visitors.ts`. */
export function tellEvent(account: Account, group_id: number, type: string, object: unknown) {
  const { all, waiting } = getEvents(account);
  all.push({ type, object, group_id });
  for (const wake of [...waiting]) wake();
}

/** The communities in which nobody has switched Long Poll on. */
const getGroupsWithoutLongPoll = perAccount(
  ({ data }) => new Set((data.withoutLongPoll ?? [SHELTER]) as (number | undefined)[]),
);

export function startLongPoll(account: Account, group: number | undefined) {
  getGroupsWithoutLongPoll(account).delete(group);
}

export const longPoll: VkMethods = {
  'groups.getLongPollServer': {
    key: 'community',
    run: ({ account, group, params }) => {
      if (number(params, 'group_id') !== group) throw new VkRefusal(15, 'Access denied');
      if (getGroupsWithoutLongPoll(account).has(group)) {
        throw new VkRefusal(100, 'One of the parameters is invalid: longpoll is not enabled');
      }
      return {
        server: absoluteAddress(`/vk-events/${group}`),
        key: account.addressKey,
        ts: String(getEvents(account).all.length),
      };
    },
  },
};

/** VK's own address, which the app asks directly: it answers at the next event, or after `wait` seconds. */
export function vkEvents(app: Hono<ServiceEnv>) {
  app.get('/vk-events/:group', async (c) => {
    const { key = '', ts, wait } = c.req.query();
    const account = c.var.world.byAddressKey.get(key);
    if (!account) return c.json({ failed: 2 });
    const { all, waiting } = getEvents(account);
    const from = Number(ts);
    if (!(from <= all.length)) return c.json({ failed: 1, ts: String(all.length) });

    const fresh = () =>
      all.slice(from).filter(({ group_id }) => group_id === Number(c.req.param('group')));
    const end = Date.now() + Math.min(Number(wait) || 25, 90) * 1000;
    while (fresh().length === 0 && Date.now() < end && !c.req.raw.signal.aborted) {
      await new Promise<void>((wake) => {
        const stop = () => {
          clearTimeout(timer);
          waiting.delete(stop);
          wake();
        };
        const timer = setTimeout(stop, end - Date.now());
        timer.unref();
        waiting.add(stop);
        c.req.raw.signal.addEventListener('abort', stop);
      });
    }
    return c.json({ ts: String(all.length), updates: fresh() });
  });
}
