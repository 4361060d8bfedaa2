import { createIdempotently, restoreAttempts } from '@/core/api/createIdempotently';
import type { Shortcut } from '@/records/shortcuts';
import { fastForward } from '@/testing/fastForward';
import { signInTestAccount } from '@/testing/testSignIn';
import { testService } from '../../../service/testing/testService';
import { type ShortcutBody, shortcutCreateConfig } from './shortcuts';

const service = testService();

test.each([
  ['name', { label: 'Афиша' }],
  ['type', { label: 'Корзина', shortcut_type: 'trash' }],
])(
  'a shortcut whose reply was lost is still one when it is saved with another %s',
  async (_, changes) => {
    const account = await signInTestAccount(service.url);
    const attempts = restoreAttempts<ShortcutBody>();
    const save = (body: ShortcutBody) =>
      createIdempotently({ body, attempts, flush: async () => {} }, shortcutCreateConfig);
    const body = { shortcut_type: 'open_url', label: 'Ссылка', params: {}, sort_order: 0 };
    await account.fault({ method: 'POST', path: '/shortcuts', lost: 'reply' });
    await account.fault({ method: 'GET', path: '/shortcuts', skip: 1, status: 503, times: 99 });
    await expect(fastForward(save(body))).rejects.toThrow();
    await account.clearFaults();
    await save({ ...body, ...changes });
    const { items } = await account.request<{ items: Shortcut[] }>('GET', '/shortcuts');
    expect(items).toMatchObject([{ ...body, ...changes }]);
    expect(items).toHaveLength(1);
  },
);

test('a stored shortcut without a name is called like its type, so that it can be deleted', async () => {
  const account = await signInTestAccount(service.url);
  const items = ['trash', 'reach_calculator', ''].map((shortcut_type, id) => ({
    id: String(id),
    shortcut_type,
  }));
  await account.fault({ path: '/shortcuts', status: 200, body: { items, total: 3 } });
  const loaded = await shortcutCreateConfig.load();
  expect(loaded.map(({ label }) => label)).toEqual(['Корзина', 'Прогноз охвата']);
});
