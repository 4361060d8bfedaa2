import { AxiosError, CanceledError, type InternalAxiosRequestConfig } from 'axios';
import { fastForward } from '@/testing/fastForward';
import { changeAccountSession } from '../session/accountSession';
import { VkApiError } from './VkApiError';
import {
  isOutcomeUnknown,
  recheckAfterDelay,
  runRepeatable,
  verifyDeletion,
  verifyWrite,
  wasRefused,
} from './writeOutcome';

function answered(status: number, data: unknown = { detail: 'Нет' }, method = 'post') {
  const config = { method } as InternalAxiosRequestConfig;
  const response = { status, data, headers: {}, statusText: '', config };
  return new AxiosError('Failed', undefined, config, undefined, response);
}

const REFUSED = [true, false];
const UNKNOWN = [false, true];
const NEITHER = [false, false];

test.each([
  ['no reply', new AxiosError('timeout', 'ECONNABORTED'), UNKNOWN],
  ['a gateway', answered(504), UNKNOWN],
  ['an error of the service', answered(500), UNKNOWN],
  ['a refusal', answered(409), REFUSED],
  ['a refusal without a word', answered(404, ''), REFUSED],
  ['a refused look at what became of it', answered(401, undefined, 'get'), NEITHER],
  ['a look without an answer', answered(503, undefined, 'get'), NEITHER],
  ['another’s web page', answered(404, '<html></html>'), UNKNOWN],
  [
    'VK’s silence, passed on',
    answered(400, { detail: 'HTTPSConnectionPool: Read timed out' }),
    UNKNOWN,
  ],
  ['VK out of reach, passed on', answered(400, { detail: 'Connection refused' }), REFUSED],
  ['a refusal by VK', new VkApiError(15, 'Access denied', 'wall.post'), REFUSED],
  ['an inner error of VK', new VkApiError(10, 'Internal server error', 'wall.post'), UNKNOWN],
  [
    'VK’s silence, in VK’s own form',
    new VkApiError(-1, 'HTTPSConnectionPool: Read timed out', 'messages.send'),
    UNKNOWN,
  ],
  ['a request given up', new CanceledError(), NEITHER],
  ['an error of the app', new Error('x'), NEITHER],
])('what %s proves', (_, error, proof) => {
  expect([wasRefused(error), isOutcomeUnknown(error)]).toEqual(proof);
});

test.each([
  ['that another device has deleted before', 404, true, true],
  ['that is still there', 404, false, false],
  ['that may not be deleted', 403, true, false],
])('deleting a record %s', async (_, status, isGone, isDone) => {
  const deletion = verifyDeletion(Promise.reject(answered(status)), async () => isGone);
  expect(await deletion.then(Boolean, () => false)).toBe(isDone);
});

test('a write whose account is signed out while it is being verified is cancelled, not failed', async () => {
  const lost = Promise.reject(new AxiosError('Network Error'));
  const verified = verifyWrite(lost, () => Promise.reject(new CanceledError()));
  await expect(verified).rejects.toBeInstanceOf(CanceledError);
});

test('a repetition that was never sent leaves open what the first attempt has done', async () => {
  const unsent = () => Promise.reject(answered(503, undefined, 'get'));
  const fail = (write: () => Promise<never>) => runRepeatable('post 1', write).catch((e) => e);
  expect(isOutcomeUnknown(await fail(unsent))).toBe(false);
  await fail(() => Promise.reject(new AxiosError('Network Error')));
  expect(isOutcomeUnknown(await fail(unsent))).toBe(true);
  await runRepeatable('post 1', async () => 'done');
  expect(isOutcomeUnknown(await fail(unsent))).toBe(false);
});

test('what became of a write is asked until the service answers, but not for ever', async () => {
  const lost = () => Promise.reject(new AxiosError('Network Error'));
  const answers = [lost, async () => Promise.reject(answered(502, '', 'get')), async () => 'done'];
  const look = jest.fn(() => (answers.shift() ?? lost)());
  await expect(fastForward(verifyWrite(lost(), look))).resolves.toBe('done');

  const gone = expect(fastForward(verifyWrite(lost(), look))).rejects.toThrow('Network Error');
  await gone;
  expect(look.mock.calls.length).toBeGreaterThan(8);

  const refused = jest.fn(() => Promise.reject(answered(403, undefined, 'get')));
  await expect(verifyWrite(lost(), refused)).rejects.toThrow('Network Error');
  expect(refused).toHaveBeenCalledTimes(1);
});

test('a second look at a change isn’t taken in the name of the next account', async () => {
  const load = jest.fn().mockResolvedValue('as before');
  const looks = recheckAfterDelay(load, () => false);
  setTimeout(() => changeAccountSession('next'));
  await expect(fastForward(looks)).rejects.toThrow('Account session changed');
  expect(load).toHaveBeenCalledTimes(1);
});
