import { AxiosError, type AxiosProgressEvent } from 'axios';
import { changeAccountSession, newAccountSessionId } from '@/core/session/accountSession';
import { untilReached } from './untilReached';

const wait = (seconds: number) => jest.advanceTimersByTimeAsync(seconds * 1000);

/** Counts the tries of an upload that fails for so many seconds, after `loaded` bytes. */
function start(seconds: number, loaded: number) {
  const end = Date.now() + seconds * 1000;
  const tries: number[] = [];
  const upload = untilReached(
    async ({ onUploadProgress }) => {
      tries.push(Date.now());
      if (loaded > 0) onUploadProgress?.({ loaded } as AxiosProgressEvent);
      if (Date.now() < end) throw new AxiosError('Network Error', AxiosError.ERR_NETWORK);
      return 'sent';
    },
    { onWait: () => {} },
  ).catch(() => 'failed');
  return { tries, upload };
}

beforeEach(() => void jest.useFakeTimers());
afterEach(() => void jest.useRealTimers());

test.each([
  ['a long time without a connection ends well', 600, 0, 'sent'],
  ['a file that breaks off each time is given up', 600, 9, 'failed'],
  ['a shaky line may break it off a few times', 60, 9, 'sent'],
])('%s', async (_, seconds, loaded, outcome) => {
  const { upload } = start(seconds, loaded);
  await wait(700);
  await expect(upload).resolves.toBe(outcome);
});

test('an upload that waits does not go on in the next account', async () => {
  const { tries, upload } = start(1, 0);
  await wait(1);
  changeAccountSession(newAccountSessionId());
  await wait(10);
  await expect(upload).resolves.toBe('failed');
  expect(tries).toHaveLength(1);
});
