import { isCancel } from 'axios';
import { confirmUnchanged } from './confirmUnchanged';

test.each([
  ['is as he saw it', ['a'], true, [], 'a'],
  ['has changed, twice', ['b', 'c', 'c'], true, ['b', 'c'], 'c'],
  ['has changed, which he leaves so', ['b'], false, ['b'], 'cancelled'],
])('a user is asked when what he writes to %s', async (_, versions, answer, asked, result) => {
  const ask = jest.fn(async (_now: string) => answer);
  const load = async () => versions.shift() ?? '';
  const now = await confirmUnchanged(load, (now) => now === 'a', ask).catch(
    (error) => isCancel(error) && 'cancelled',
  );
  expect(ask.mock.calls.flat()).toEqual(asked);
  expect(now).toBe(result);
});
