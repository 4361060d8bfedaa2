import type { Page } from '@playwright/test';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { down, type Screen } from '../Screen';
import { keyless } from './connect';

const POST_OF_VK = `https://vk.com/wall-${TOWN}_2`;

const links =
  (...texts: string[]) =>
  async (page: Page) => {
    for (const text of texts)
      await page.getByPlaceholder('Ссылка на пост VK или Telegram').last().fill(text);
  };

const youngAccount = connectedAccount({ created_at: new Date().toISOString() });

const blocked = connectedAccount({
  vk_token_invalid_at: new Date().toISOString(),
  vk_token_invalid_reason: 'blocked',
});

export const startScreens: Screen[] = [
  { name: 'signin', steps: [], signedOut: true },
  { name: 'signin-register', steps: ['Зарегистрироваться'], signedOut: true },
  { name: 'signin-reset', steps: ['Забыли пароль?'], signedOut: true },
  { name: 'start', steps: [] },
  { name: 'home-links', steps: [links(POST_OF_VK, 'https://t.me/gorod/12', 'просто слова'), down] },
  { name: 'home-new', data: {}, steps: [] },
  { name: 'home-first', data: youngAccount, steps: [] },
  { name: 'home-keyless', data: keyless, steps: [links(POST_OF_VK)] },
  { name: 'home-blocked', data: blocked, steps: [] },
];
