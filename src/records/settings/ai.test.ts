/*
 * Checks which balance replies the schema accepts: a success in roubles or a refusal with text and
 * code, but no mixture of the two and no amount given as a string.
 */
import { AiBalanceResponseSchema } from '@/records/settings/ai';

const balance = { ok: true, balance: 0, currency: 'RUB', scope: 'key_budget' };

test.each([
  [balance, true],
  [{ ok: false, error: 'Ключ не подошёл', code: 'bad_key' }, true],
  [{ ...balance, currency: 'USD' }, false],
  [{ ...balance, balance: '10' }, false],
  [{ ...balance, ok: 'true' }, false],
  [{ ...balance, ok: false }, false],
])('the balance reply %j is accepted: %j', (reply, accepted) => {
  expect(AiBalanceResponseSchema.safeParse(reply).success).toBe(accepted);
});
