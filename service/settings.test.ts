/*
 * Saves partial settings over HTTP and checks what is merged, kept and dropped.
 */
import { testAccount } from './testing/testAccount';
import { testService } from './testing/testService';

const service = testService();

test('a save keeps what it leaves out, in the record and in each community', async () => {
  const guard = { enabled: true };
  const account = await testAccount(service.url, {
    data: {
      settings: {
        timezone: 'Europe/Samara',
        ai_api_key_groq: 'gsk-1',
        tg_bot_token: 'bot-1',
        groups: [
          { group_id: '1', display_name: 'Кухня', comment_guard: guard },
          { group_id: '2', display_name: 'Город' },
        ],
      },
    },
  });
  // Community 2 is made active because the save below leaves it out, which must also clear the
  // active one.
  await account.request('PUT', '/settings/active-group', { group_id: '2' });

  // The three cases are a masked key that stays, a null that clears the token, and "club1", which
  // has to find the stored community "1" and keep its comment_guard.
  const saved = await account.request('POST', '/settings', {
    ai_api_key_groq: '***',
    tg_bot_token: null,
    groups: [
      { group_id: 'club1', display_name: 'Тёплая кухня' },
      { group_id: '3', display_name: 'Приют' },
    ],
  });

  expect(saved).toMatchObject({
    timezone: 'Europe/Samara',
    ai_api_key_groq: '***',
    tg_bot_token: null,
    active_group_id: null,
    groups: [
      { group_id: '1', display_name: 'Тёплая кухня', comment_guard: guard },
      { group_id: '3', display_name: 'Приют' },
    ],
  });
});
