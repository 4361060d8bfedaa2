/*
 * Runs the polling with short real pauses through its endings: an answer, the time limit, a change
 * of account and a lasting error.
 */
import { AxiosError } from 'axios';
import { changeAccountSession } from '../session/accountSession';
import { pollUntil } from './pollUntil';

const every = { everyMs: 5, forMs: 1000 };

test('a question is asked until it is answered, lost replies included, but not for another account', async () => {
  const lost = () => Promise.reject(new AxiosError('Network Error', 'ERR_NETWORK'));
  // The calls give a lost reply, then undefined, then the value, hence three.
  const ask = jest.fn().mockImplementationOnce(lost).mockResolvedValueOnce(undefined);
  expect(await pollUntil(ask.mockResolvedValue('готово'), every)).toBe('готово');
  expect(ask).toHaveBeenCalledTimes(3);

  const forever = jest.fn().mockResolvedValue(undefined);
  expect(await pollUntil(forever, { everyMs: 5, forMs: 20 })).toBeUndefined();
  const ofFormer = jest.fn().mockResolvedValue(undefined);
  const left = pollUntil(ofFormer, every);
  // Fires during the first 5 ms pause, so the check after it throws before a second question goes
  // out.
  setTimeout(() => changeAccountSession('next'));
  await expect(left).rejects.toThrow('Account session changed');
  expect(ofFormer).toHaveBeenCalledTimes(1);
  await expect(pollUntil(() => Promise.reject(new Error('нет')), every)).rejects.toThrow('нет');
});
