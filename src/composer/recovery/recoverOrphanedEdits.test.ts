import { getSessionCache } from '@/core/cache/sessionCache';
import { readDrafts, storeDraft } from '@/drafts/draftStore';
import { isUnsavedEdits } from '@/editor/session/unsavedEdits';
import { personalGarageApi } from '@/garage/data/api/personalGarageApi';
import { personalDraftStore } from '@/garage/data/scopeDraftStore';
import type { GarageUpdate } from '@/records/posts/garage';
import { collectToasts, garageItem } from '@/testing/testGarage';
import { signInTestAccount } from '@/testing/testSignIn';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testService } from '../../../service/testing/testService';
import { loadDraftBackups } from './draftBackups';
import { recoverOrphanedEdits } from './recoverOrphanedEdits';

const service = testService();

test('edits of deleted posts are told once; options alone go with their post', async () => {
  const changes: Record<string, GarageUpdate> = {
    Ярмарка: { text: 'Ярмарка в субботу' },
    Концерт: { text: 'Концерт в парке' },
    Выставка: { auto_comment_text: 'Вход свободный' },
    Закат: { close_comments: true },
    Ждёт: { close_comments: true },
  };
  const data = { ...connectedAccount(), garage: Object.keys(changes).map(garageItem) };
  const account = await signInTestAccount(service.url, { data });
  const store = personalDraftStore();
  for (const base of await account.garage()) {
    const { id, post_text } = base;
    const edits = { id, base, changes: changes[post_text ?? ''], media: { uploads: [] } };
    await storeDraft(store, edits);
    if (post_text !== 'Ждёт') await account.request('DELETE', `/garage/${id}`);
  }

  const toasts = collectToasts();
  await recoverOrphanedEdits(store, personalGarageApi(getSessionCache().queryClient), () => {});
  expect(toasts).toEqual([expect.stringMatching(/^3 поста уже не изменить/)]);
  const left = (await readDrafts(store)).filter(isUnsavedEdits);
  expect(left.map(({ base }) => base.post_text)).toEqual(['Ждёт']);
  expect((await loadDraftBackups(store)).map(({ text }) => text).sort()).toEqual([
    'Выставка',
    'Концерт в парке',
    'Ярмарка в субботу',
  ]);
});
