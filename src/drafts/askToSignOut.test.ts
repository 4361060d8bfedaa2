/*
 * Stores unsaved posts, message drafts and cover edits for a signed-in test account, then checks
 * the whole sentence that describeLostDrafts makes of them. The order of the steps matters: the
 * cover draft is stored once while its community is in the settings, and once more after it has
 * gone.
 */
import { getSessionCache } from '@/core/cache/sessionCache';
import { getDraftKey } from '@/core/session/draftKeys';
import { SETTINGS_KEY } from '@/core/settings/storedSettings';
import { setDeviceItem } from '@/platform/store/deviceStore';
import { signInTestAccount } from '@/testing/testSignIn';
import { testService } from '../../service/testing/testService';
import { describeLostDrafts } from './askToSignOut';
import { accountDraftStore, storeDraft } from './draftStore';

const service = testService();

test('the question before a sign-out tells of which communities something is unsaved, whatever is connected by now', async () => {
  await signInTestAccount(service.url);
  for (const id of ['1', '2']) {
    await storeDraft(accountDraftStore('vk_post'), { id, media: { uploads: [] } });
  }
  // Only two of the three carry a name, so the sentence lists two communities for the messages.
  const drafts = {
    '5 1': { text: 'Здравствуйте', groupName: 'Кухня' },
    '6 1': { text: 'Да', groupName: 'Город' },
    // Typed in an earlier version of the app.
    '7 1': { text: 'Нет' },
  };
  await setDeviceItem(getDraftKey('messages'), JSON.stringify(drafts));
  getSessionCache().queryClient.setQueryData(SETTINGS_KEY, {
    groups: [{ group_id: '5', display_name: 'Кухня' }],
  });
  await storeDraft(accountDraftStore('cover'), { id: '5', media: { uploads: [] } });
  // Community 5 is no longer listed for the second save, yet its name must still appear.
  getSessionCache().queryClient.setQueryData(SETTINGS_KEY, { groups: [] });
  // Its page was still open.
  await storeDraft(accountDraftStore('cover'), { id: '5', media: { uploads: [] } });
  expect(await describeLostDrafts()).toBe(
    'Несохранённое на этом телефоне удалится: 2 поста, правки обложки («Кухня») и недописанные сообщения («Кухня», «Город»).',
  );
});
