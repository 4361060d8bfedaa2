/*
 * Runs two overlapping deletions against the stored list of hidden comments.
 */
import { AxiosError } from 'axios';
import { accountStorageKey } from '@/core/session/accountSession';
import { getDeviceItem } from '@/platform/store/deviceStore';
import { deleteComment } from './deletedComments';

test('a comment whose deletion fails while another one succeeds is not hidden at the next start', async () => {
  // Holds the rejection back until the second deletion has stored the list, which still includes
  // the first comment.
  let fail = (_reason: unknown) => {};
  const failing = deleteComment(
    '9_1',
    () => new Promise((_done, reject) => (fail = reject)),
    async () => false,
  );
  await deleteComment(
    '9_2',
    async () => true,
    async () => true,
  );
  // A reply with a status makes this a plain refusal, not an unknown outcome.
  const refusal = { status: 403, data: { detail: 'Нет прав' }, headers: {} };
  fail(Object.assign(new AxiosError('Forbidden'), { response: refusal }));
  await expect(failing).rejects.toThrow('Forbidden');
  expect(await getDeviceItem(accountStorageKey('@deleted_comments'))).toBe('9_2');
});
