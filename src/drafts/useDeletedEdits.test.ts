/*
 * Runs the recovery of edits over four stored drafts, with different answers about which records
 * still exist. The drafts must stay untouched until a complete list of ids arrives.
 */
import { onToast } from '@/core/toast';
import { signInTestAccount } from '@/testing/testSignIn';
import { testService } from '../../service/testing/testService';
import { accountDraftStore, readDrafts, type StoredDraft, storeDraft } from './draftStore';
import { recoverDeletedEdits } from './useDeletedEdits';

const service = testService();
const media = { uploads: [] };

test('only what was typed into a record that is proven to be gone becomes a new one', async () => {
  await signInTestAccount(service.url);
  const told: string[] = [];
  onToast(({ message }) => told.push(message));
  const store = accountDraftStore('templates');
  const write = (id: string, fields: object) =>
    storeDraft(store, { id, media, fields } as StoredDraft);
  await write('new', { title: 'Новый' });
  await write('1', { text: 'Есть' });
  await write('2', { text: 'Удалён' });
  await write('3', { text: '' });
  const read = async () =>
    Object.fromEntries(
      (await readDrafts(store)).map((draft) => [draft.id, (draft as { fields?: object }).fields]),
    );
  const before = await read();
  const recover = (loadIds: () => Promise<string[] | undefined>) =>
    recoverDeletedEdits({ kind: 'templates', loadIds, notice: () => 'Шаблон удалили' });

  // One page of several, and a list that can't be loaded.
  await recover(async () => undefined);
  // The rejection reaches the caller before any draft is changed.
  await expect(recover(() => Promise.reject(new Error('Нет связи')))).rejects.toThrow();
  expect(await read()).toEqual(before);

  // Only record 1 is left. Draft 2 moves to a new record, as "new+" because "new" is taken. Draft
  // 3 holds just an empty text and no uploads, so it is deleted without a notice. The draft "new"
  // belongs to no stored record and is passed over.
  await recover(async () => ['1']);
  expect(await read()).toEqual({
    new: { title: 'Новый' },
    '1': { text: 'Есть' },
    'new+': { text: 'Удалён' },
  });
  expect(told).toEqual(['Шаблон удалили']);
});
