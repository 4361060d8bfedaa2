/*
 * Keeps each account's push tokens and reports on them.
 */
import { z } from 'zod';
import { type Family, readBody } from './family';
import { perAccount } from './world';

const getTokens = perAccount(() => new Set<string>());

const Token = z.object({ token: z.string().min(1), platform: z.literal('android') });

export const notifications: Family = (app) => {
  app.post('/notifications/register-token', async (c) => {
    const { token } = await readBody(c, Token);
    // A token belongs to one account at a time: registering it here takes it from whoever had it,
    // such as the previous user of the same phone.
    for (const account of c.var.world.accounts.values()) getTokens(account).delete(token);
    getTokens(c.var.account).add(token);
    return c.json({ ok: true });
  });

  app.delete('/notifications/unregister-token', async (c) => {
    const { token } = await readBody(c, Token);
    getTokens(c.var.account).delete(token);
    return c.json({ ok: true });
  });

  app.get('/notifications/status', (c) => {
    const tokens = getTokens(c.var.account);
    // A missing token becomes an empty string, which registration doesn't accept, so it counts as
    // inactive.
    return c.json({
      active_tokens: tokens.size,
      current_token_active: tokens.has(c.req.query('token') ?? ''),
    });
  });

  // Sends nothing: it reports one "ok" ticket for each registered token, whichever token the body
  // names.
  app.post('/notifications/test-push', async (c) => {
    await readBody(c, z.object({ token: z.string().optional() }));
    const tokens = [...getTokens(c.var.account)];
    return c.json({ active_tokens: tokens.length, tickets: tokens.map(() => ({ status: 'ok' })) });
  });
};
