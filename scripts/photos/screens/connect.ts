import type { Page } from '@playwright/test';
import { share } from '../../../e2e/share';
import { demoCommunities, KITCHEN, TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { communityKey } from '../../../service/vk/demoKeys';
import { pause, type Screen, type } from '../Screen';

/** Presses the button that opens VK's login, and presses the `answers` there. */
const atVk =
  (...answers: string[]) =>
  async (page: Page) => {
    const opened = page.waitForEvent('popup');
    await page.getByRole('button', { name: 'Войти через ВКонтакте' }).tap();
    const vk = await opened;
    for (const answer of answers) await vk.getByRole('button', { name: answer }).tap();
  };

const shareKey = (page: Page) =>
  share(page, {
    text: `https://oauth.vk.com/blank.html#access_token_${TOWN}=${communityKey(TOWN)}&expires_in=0`,
  });

const connect = ['Гараж', 'Создать запись', 'Войти через ВКонтакте'];

const addCommunity = ['Гараж', 'Создать запись', 'Добавить сообщество'];

const longNames = demoCommunities().map((community) => ({
  ...community,
  name: `${community.name}: новости, афиша и объявления района`,
}));

export const keyless = connectedAccount({
  groups: longNames.map(({ id, name }) => ({ group_id: String(id), display_name: name })),
});

export const connectScreens: Screen[] = [
  { name: 'connect-login', data: {}, steps: connect },
  { name: 'connect-login-waiting', data: {}, steps: [...connect, atVk()] },
  { name: 'connect-login-done', data: {}, steps: [...connect, atVk('Разрешить', 'Да, это я')] },
  {
    name: 'connect-login-no-rights',
    data: connectedAccount({
      vk_token_invalid_at: new Date().toISOString(),
      vk_token_invalid_reason: 'relogin',
    }),
    steps: [...connect, atVk('Другая страница', 'Дмитрий Волков', 'Разрешить', 'Да, это я')],
  },
  {
    name: 'connect-communities',
    data: { ...connectedAccount({ groups: [] }), vk: { communities: longNames } },
    steps: [...addCommunity, (page) => page.getByRole('checkbox').first().tap()],
  },
  {
    name: 'connect-communities-none',
    data: { ...connectedAccount({ groups: [] }), vk: { communities: [] } },
    steps: [...addCommunity, 'Сообщества нет в списке? Ввести ссылку вручную'],
  },
  { name: 'connect-key-found', data: keyless, steps: [shareKey, pause] },
  {
    name: 'connect-key',
    data: keyless,
    steps: [shareKey, 'Не сейчас', 'Получить ключ', 'Как получить ключ'],
  },
  {
    name: 'connect-key-refused',
    data: keyless,
    steps: [
      ...[shareKey, 'Не сейчас', 'Получить ключ'],
      ...[type('Ключ сообщества', communityKey(KITCHEN)), 'Проверить ключ', pause],
    ],
  },
  { name: 'connect-key-list', data: keyless, steps: [shareKey, 'Не сейчас'] },
];
