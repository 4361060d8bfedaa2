/*
 * Plans the deletion of wall posts without a background clock. A timer is a record with a due
 * time, and runDueTimers carries out those that are due whenever it is called, as the middleware
 * here does ahead of the timer routes. Settled timers stay in the list as done or canceled, so
 * their outcome can still be read.
 */
import { randomUUID } from 'node:crypto';
import { z } from 'zod';
import { type Family, readBody, refuse } from '../family';
import { type Account, perAccount } from '../world';
import { communityNumber, getVk } from './getVk';

type Timer = {
  id: string;
  group_id: string;
  owner_id: number;
  post_id: number;
  delete_at: string;
  post_text: string | null;
  status: 'pending' | 'done' | 'canceled';
};

const getTimers = perAccount(({ data }) => (data.wallDeleteTimers ?? []) as Timer[]);

/** Deletes the posts whose time has come. Runs before every read of the wall, which is as good as a timer. */
export function runDueTimers(account: Account) {
  const { posts } = getVk(account);
  for (const timer of getTimers(account)) {
    // A timer due at exactly this moment runs; canceled and done ones are passed over.
    if (timer.status !== 'pending' || Date.parse(timer.delete_at) > Date.now()) continue;
    // Set even if the post is already gone, so that the timer is not tried again.
    timer.status = 'done';
    const index = posts.findIndex(
      ({ owner_id, id }) => owner_id === timer.owner_id && id === timer.post_id,
    );
    if (index >= 0) posts.splice(index, 1);
  }
}

const NewTimer = z.strictObject({
  group_id: z.string().min(1),
  owner_id: z.int().negative(),
  post_id: z.int().positive(),
  delete_at: z.iso.datetime(),
  post_text: z.string().max(512).nullable(),
});

export const deleteTimers: Family = (app) => {
  app.use('/vk/wall-delete-timers/*', async (c, next) => {
    runDueTimers(c.var.account);
    await next();
  });

  app.get('/vk/wall-delete-timers', (c) => {
    const group = communityNumber(c.var.account, c.req.query('group_id') ?? '');
    return c.json(getTimers(c.var.account).filter(({ owner_id }) => owner_id === -(group ?? 0)));
  });

  app.post('/vk/wall-delete-timers', async (c) => {
    const body = await readBody(c, NewTimer);
    const { account } = c.var;
    // Community 5 must come with owner_id -5. A group that cannot be resolved gives undefined,
    // which equals no number and is refused too.
    const isOwn = communityNumber(account, body.group_id) === -body.owner_id;
    if (!isOwn) refuse(400, 'Эта запись не с вашей стены');
    if (Date.parse(body.delete_at) <= Date.now()) refuse(400, 'Это время уже прошло');
    const timers = getTimers(account);
    const isSame = (each: Timer) =>
      each.status === 'pending' && each.owner_id === body.owner_id && each.post_id === body.post_id;
    const timer: Timer = { id: randomUUID(), ...body, status: 'pending' };
    const known = timers.find(isSame);
    // A post has one pending timer at most: a second request changes the known one, which keeps
    // its id, and is answered with 200 instead of 201.
    if (known) return c.json(Object.assign(known, body));
    timers.push(timer);
    return c.json(timer, 201);
  });

  app.delete('/vk/wall-delete-timers/:id', (c) => {
    const timer = getTimers(c.var.account).find(({ id }) => id === c.req.param('id'));
    if (!timer) refuse(404, 'Такого таймера нет');
    // The post is gone by then, so there is nothing to cancel. Canceling a canceled timer simply
    // succeeds again.
    if (timer.status === 'done') refuse(409, 'Таймер уже сработал');
    timer.status = 'canceled';
    return c.json(timer);
  });
};
