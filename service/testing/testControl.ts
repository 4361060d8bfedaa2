/*
 * Adds the routes under `/test` by which a test makes accounts and steers the service around them.
 * Account creation is registered first and needs no token, as its reply is what hands one out.
 * Every later route runs behind a middleware that finds the account by its bearer token and puts
 * it in the context, so the handlers act on the caller's own account. Most then pass that account
 * to a function of the faults, visitors or background work.
 */
import { randomUUID } from 'node:crypto';
import type { Hono } from 'hono';
import { z } from 'zod';
import { readBody, refuse, type ServiceEnv } from '../family';
import { finishWork } from '../later';
import { visitors } from '../vk/visitors';
import {
  clearFaults,
  Fault,
  getBearerToken,
  getClock,
  getLog,
  letGo,
  limitVk,
  setFault,
} from './faults';

/**
 * A strict object refuses keys that it doesn't list, so a misspelt option fails instead of being
 * ignored.
 */
const NewAccount = z.strictObject({
  name: z.string().default('Анна Смирнова'),
  email: z.email().optional(),
  password: z.string().default('secret-123'),
  data: z.record(z.string(), z.unknown()).default({}),
});

/** What tests ask of the service beyond its interface. */
export function testControl(app: Hono<ServiceEnv>) {
  app.post('/test/accounts', async (c) => {
    // The e-mail's default is made here for each request, unlike the fixed name and password, so
    // accounts made without one don't collide at the check below.
    const { email = `${randomUUID()}@example.com`, ...rest } = await readBody(c, NewAccount);
    const { world } = c.var;
    if (world.byEmail(email)) refuse(409, 'An account with this e-mail exists');
    const account = world.createAccount({ email, ...rest });
    return c.json({
      id: account.id,
      address_key: account.addressKey,
      email,
      password: account.password,
      ...world.issueTokens(account),
      test_token: world.issueTestToken(account),
    });
  });

  // Hono runs handlers in the order of registration. Moved above the route for new accounts, this
  // check would demand a token from a caller who has none yet.
  app.use('/test/*', async (c, next) => {
    const token = c.var.world.findToken(getBearerToken(c));
    if (!token) refuse(401, 'No such token');
    c.set('account', token.account);
    await next();
  });

  app.post('/test/faults', async (c) => {
    // A single fault is wrapped into a list, so the loop below handles both forms and sets the
    // faults in the order given.
    const faults = await readBody(c, z.union([Fault.transform((one) => [one]), z.array(Fault)]));
    for (const fault of faults) setFault(c.var.account, fault);
    return c.json({ ok: true });
  });

  app.delete('/test/faults', (c) => {
    clearFaults(c.var.account);
    return c.json({ ok: true });
  });

  app.post('/test/let-go', (c) => {
    letGo(c.var.account);
    return c.json({ ok: true });
  });

  app.post('/test/limit-vk', (c) => {
    limitVk(c.var.account);
    return c.json({ ok: true });
  });

  app.post('/test/hide-clock', (c) => {
    getClock(c.var.account).isTold = false;
    return c.json({ ok: true });
  });

  app.get('/test/log', (c) => c.json(getLog(c.var.account)));

  app.post('/test/happens/:what', async (c) => {
    // The cast only quiets the type checker, as the name comes from the address; an unknown one
    // gets a 404 that lists the names to choose from.
    const act = visitors[c.req.param('what') as keyof typeof visitors];
    if (!act) refuse(404, `Visitors do: ${Object.keys(visitors).join(', ')}`);
    return c.json(act(c.var.account, await c.req.json()));
  });

  app.post('/test/finish-work', (c) => {
    finishWork(c.var.account);
    return c.json({ ok: true });
  });

  app.post('/test/expire-access', (c) => {
    c.var.world.endTokens(c.var.account, ['access']);
    return c.json({ ok: true });
  });
}
